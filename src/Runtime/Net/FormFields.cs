using System.Net.Http.Headers;

namespace Orvo.Runtime;

/// <summary>
/// The fields of a form, in order; names may repeat. A form with a binary field is sent as multipart data, otherwise as one line
/// of text.
/// </summary>
public sealed class FormFields
{
    readonly List<KeyValuePair<string, string>> texts = [];
    readonly List<(string Name, byte[] Bytes, string File, int Place)> files = [];

    public IReadOnlyList<KeyValuePair<string, string>> Texts => texts;

    public void Add(string name, string value) => texts.Add(new(name, value));

    /// <summary>Adds a binary field, which the server receives as a file with the given name.</summary>
    public void Add(string name, byte[] bytes, string? file = null) =>
        files.Add((name, bytes, file ?? name + ".dat", texts.Count + files.Count));

    internal FormFields Copy()
    {
        var copy = new FormFields();
        copy.texts.AddRange(texts);
        copy.files.AddRange(files);
        return copy;
    }

    /// <summary>The last text with a name; null if there is none.</summary>
    public string? Last(string name) => texts.FindLast(text => text.Key == name).Value;

    public List<string> All(string name) => [.. texts.Where(text => text.Key == name).Select(text => text.Value)];

    /// <summary>The binary field with a name; null if there is none.</summary>
    public byte[]? File(string name) => files.FindLast(file => file.Name == name).Bytes;

    public HttpContent ToContent()
    {
        if (files.Count == 0)
            return new FormUrlEncodedContent(texts);
        var parts = texts.ConvertAll(text => Part(new StringContent(text.Value), text.Key, null));
        foreach (var (name, bytes, file, place) in files)
        {
            var part = Part(new ByteArrayContent(bytes), name, file);
            part.Headers.ContentType = new MediaTypeHeaderValue("application/octet-stream");
            parts.Insert(place, part);
        }
        var content = new MultipartFormDataContent();
        parts.ForEach(content.Add);
        return content;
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
