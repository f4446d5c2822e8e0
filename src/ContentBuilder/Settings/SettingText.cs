namespace Orvo.ContentBuilder;

/// <summary>A named value of a file in content/settings.</summary>
public sealed record Setting(string Name, string Text, string File, int Line)
{
    /// <summary>Reads lines such as "BATTLE_TIME = 3m". Those that begin with # are remarks.</summary>
    public static Dictionary<string, Setting> Read(string file, Faults faults)
    {
        var settings = new Dictionary<string, Setting>();
        int number = 0;
        foreach (string line in System.IO.File.ReadLines(file))
        {
            number++;
            if (line.Trim() is not { Length: > 0 } content || content[0] == '#')
                continue;
            int sign = content.IndexOf('=');
            string name = sign < 0 ? content : content[..sign].TrimEnd();
            if (sign < 0)
                faults.Add(file, number, $"\"{content}\" is no name = value");
            else if (!settings.TryAdd(name, new Setting(name, content[(sign + 1)..].TrimStart(), file, number)))
                faults.Add(file, number, $"{name} stands here twice");
        }
        return settings;
    }
}
