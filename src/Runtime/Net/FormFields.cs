using System.Net.Http.Headers;

namespace Orvo.Runtime;

/// <summary>
/// The fields of a form, in order; names may repeat. With a binary field it is sent in parts, else as one line of text.
/// </summary>
public sealed class FormFields
{
    readonly List<KeyValuePair<string, string>> texts = [];
    readonly List<(string Name, byte[] Bytes, string File)> files = [];

    public IReadOnlyList<KeyValuePair<string, string>> Texts => texts;

    public void Add(string name, string value) => texts.Add(new(name, value));

    /// <summary>Adds a binary field, which the server gets as a file of the given name.</summary>
    public void Add(string name, byte[] bytes, string? file = null) => files.Add((name, bytes, file ?? name + ".dat"));

    internal HttpContent ToContent()
    {
        if (files.Count == 0)
            return new FormUrlEncodedContent(texts);
        var parts = new MultipartFormDataContent();
        foreach (var (name, value) in texts)
            parts.Add(Part(new StringContent(value), name, null));
        foreach (var (name, bytes, file) in files)
        {
            var part = Part(new ByteArrayContent(bytes), name, file);
            part.Headers.ContentType = new MediaTypeHeaderValue("application/octet-stream");
            parts.Add(part);
        }
        return parts;
    }

    static HttpContent Part(HttpContent content, string name, string? file)
    {
        content.Headers.ContentDisposition = new ContentDispositionHeaderValue("form-data")
        {
            Name = Quoted(name),
            FileName = file is null ? null : Quoted(file),
        };
        return content;
    }

    static string Quoted(string name) => $"\"{name.Replace("\"", "%22")}\"";
}
