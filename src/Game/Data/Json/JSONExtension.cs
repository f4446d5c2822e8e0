namespace Orvo.Game;

/// <summary>Reads enumerations out of documents: by name, letter by letter, or by number.</summary>
public static class JSONExtension
{
    /// <summary>Reads an enumerator; an unknown text gives the one with the value 0.</summary>
    public static T GetEnum<T>(this JSONNode node) where T : struct, Enum => ConvertHelper.ToEnum<T>(node.Text);

    public static T GetEnum<T>(this JSONNode node, string key) where T : struct, Enum => node[key].GetEnum<T>();

    public static bool IsEnum<T>(this JSONNode node, T value) where T : struct, Enum =>
        Enum.TryParse(node.Text, out T read) && EqualityComparer<T>.Default.Equals(read, value);

    public static bool IsEnum<T>(this JSONNode node, string key, T value) where T : struct, Enum => node[key].IsEnum(value);
}
