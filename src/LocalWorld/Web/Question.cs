using System.Text;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>An HTTP request.</summary>
/// <param name="Path">The path, such as "/pages/terms/en".</param>
/// <param name="Query">The parameters behind the question mark, by name.</param>
public sealed record Question(string Path, IReadOnlyDictionary<string, string> Query)
{
    /// <summary>The fields and files that were posted, in their order.</summary>
    public FormFields Form { get; init; } = new();

    public string this[string name] => Query.GetValueOrDefault(name, "");
}

/// <summary>An HTTP response: bytes, or a whole file.</summary>
public sealed record Answer(string Type, byte[] Bytes, int Status = 200)
{
    public static readonly Answer NotFound = new("text/plain", "There is nothing of this name."u8.ToArray(), 404);
    public static readonly Answer Failed = new("text/plain", "This went wrong."u8.ToArray(), 500);

    public string? File { get; init; }

    public static Answer Text(string type, string text) => new(type + "; charset=utf-8", Encoding.UTF8.GetBytes(text));
}
