using System.Text;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The guest ids for the current world. Such an id is the only key to a guest's town. So an id that is replaced is kept, and
/// those of the built-in world are also kept beside its accounts, where they outlive the settings.
/// </summary>
static class GuestKeys
{
    const string CurrentKey = "GuestId", FormerKey = "FormerGuestIds", FileName = "guest.key";

    static Preferences Settings => Stage.Current.Parts.Get<Preferences>();
    static WorldLink World => GameContext.Of<WorldLink>();
    static string? SpareFile => World.Own?.Folder is { } folder ? Path.Combine(folder, FileName) : null;

    /// <summary>All known ids, the current one first.</summary>
    public static List<string> All() =>
    [
        .. ((string[])[Settings.GetText(Own(CurrentKey)), .. ReadSpare(), .. Settings.GetText(Own(FormerKey)).Split(' ')])
            .Where(id => id.Length > 0).Distinct(),
    ];

    /// <summary>Makes an id the current one.</summary>
    public static void Use(string id) => Keep([id, .. All().Where(other => other != id)]);

    /// <summary>
    /// Forgets the current id, at a deliberate log-out. Older ids stay, as their towns may come back with a backup.
    /// </summary>
    public static void ForgetCurrent() => Keep([.. All().Skip(1)]);

    /// <summary>
    /// Takes over the id that earlier versions kept for all worlds. In a data folder that has never had a built-in world, that id
    /// belongs to the current external world.
    /// </summary>
    public static void AdoptShared()
    {
        bool hasOwnWorld = Directory.Exists(Stage.Current.Parts.Get<UserFolder>().PathOf("world"));
        if (World.Foreign is null || hasOwnWorld || Settings.GetText(CurrentKey) is not { Length: > 0 } id)
            return;
        Settings.Delete(CurrentKey);
        Use(id);
    }

    static string Own(string key) => World.Foreign is { } world ? $"{key}@{world}" : key;

    static void Keep(List<string> ids)
    {
        Settings.Set(Own(CurrentKey), ids.FirstOrDefault(""));
        Settings.Set(Own(FormerKey), string.Join(' ', ids.Skip(1)));
        Settings.Save();
        if (SpareFile is { } file && !ReadSpare().SequenceEqual(ids))
            Try(() => Disk.Replace(file, Encoding.UTF8.GetBytes(string.Concat(ids.Select(id => id + "\n")))));
    }

    static string[] ReadSpare()
    {
        string[] ids = [];
        if (File.Exists(SpareFile))
            Try(() => ids = File.ReadAllLines(SpareFile));
        return [.. ids.Where(id => id.Length > 0 && id.All(char.IsAsciiLetterOrDigit))];
    }

    static void Try(Action work)
    {
        try
        {
            work();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Stage.Current.Log.Once($"The spare copy of the guest id: {fault.Message}");
        }
    }
}
