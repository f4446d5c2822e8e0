/*
 * Turns a posted body into form fields by its content type: multipart bodies are cut at their
 * boundary and each part is added in order, while any other body is decoded as name=value pairs.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Text;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>Reads a posted form: one line of text, or parts with files among them.</summary>
static class FormReader
{
    /// <exception cref="FormatException">It is in parts that make no sense.</exception>
    public static FormFields Read(string type, byte[] body)
    {
        var form = new FormFields();
        if (MediaTypeHeaderValue.TryParse(type, out var kind) && kind.MediaType == "multipart/form-data")
            ReadParts(kind.Parameters.FirstOrDefault(each => each.Name == "boundary")?.Value?.Trim('"'), body, form);
        else
        {
            foreach (var (name, value) in Pairs(Encoding.UTF8.GetString(body)))
                form.Add(name, value);
        }
        return form;
    }

    /// <summary>The names and values of a text such as "a=1&amp;b=two+words".</summary>
    public static IEnumerable<(string Name, string Value)> Pairs(string text) => text
        .Split('&', StringSplitOptions.RemoveEmptyEntries)
        .Select(pair => pair.Split('=', 2))
        .Select(pair => (WebUtility.UrlDecode(pair[0]), pair.Length > 1 ? WebUtility.UrlDecode(pair[1]) : ""));

    static void ReadParts(string? boundary, ReadOnlySpan<byte> body, FormFields form)
    {
        // The line break before a boundary belongs to the divider, so it is not left at the end of
        // a part's content. The first boundary opens the body and has no such break, hence the two
        // bytes skipped below.
        ReadOnlySpan<byte> divider = Encoding.UTF8.GetBytes("\r\n--" + boundary);
        if (boundary is null || !body.StartsWith(divider[2..]))
            throw new FormatException("The form does not begin with its boundary.");
        // With boundary "x", "--x" opens a part and "--x--" ends the loop.
        for (body = body[(divider.Length - 2)..]; !body.StartsWith("--"u8);)
        {
            // The head's end is sought only before the next divider. If there is no divider, end
            // is -1, the slice is empty and headEnd is negative too, so one check covers both.
            int end = body.IndexOf(divider), headEnd = body[..int.Max(end, 0)].IndexOf("\r\n\r\n"u8);
            if (headEnd < 0)
                throw new FormatException("A part of the form has no end.");
            ReadPart(Encoding.UTF8.GetString(body[..headEnd]), body[(headEnd + 4)..end], form);
            body = body[(end + divider.Length)..];
        }
    }

    static void ReadPart(string head, ReadOnlySpan<byte> content, FormFields form)
    {
        // A part without this header makes Parse throw a FormatException.
        var about = ContentDispositionHeaderValue.Parse(Connection.Header(head.Split("\r\n"), "Content-Disposition"));
        string name = about.Name?.Trim('"') ?? "";
        if (about.FileName is { } file)
            form.Add(name, content.ToArray(), file.Trim('"'));
        else
            form.Add(name, Encoding.UTF8.GetString(content));
    }
}
