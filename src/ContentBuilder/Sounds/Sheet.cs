using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>Reads an XML source of the build. Its first fault ends the job.</summary>
static class Sheet
{
    public static T Read<T>(string file, string root, Func<Element, T> read)
    {
        using var text = File.OpenText(file);
        var element = Element.Read(text, file, Throw) ?? throw new FaultException(file, 1, "holds nothing");
        if (element.Name != root)
            throw new FaultException(file, element.Line, $"begins with <{element.Name}> and not with <{root}>");
        var made = read(element);
        CheckRead(element);
        return made;

        void Throw(string fault)
        {
            string[] parts = fault[(file.Length + 1)..].Split(": ", 2);
            throw new FaultException(file, int.Parse(parts[0]), parts[1]);
        }
    }

    /// <summary>Reports attributes that nothing has read: they are typing errors.</summary>
    static void CheckRead(Element element)
    {
        foreach (var attribute in element.Attributes)
        {
            if (!attribute.IsRead)
                element.Fault(attribute, $"<{element.Name}> knows no \"{attribute.Name}\"");
        }
        foreach (var child in element.Children)
            CheckRead(child);
    }
}
