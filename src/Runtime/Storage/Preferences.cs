using System.Text.Json;

namespace Orvo.Runtime;

/// <summary>
/// Small values that are kept between runs: texts, integers and floats by name. They are saved soon after a change, when the
/// program is hidden and when it ends. If a write is interrupted, the previous values remain.
/// </summary>
public sealed class Preferences : IDisposable
{
    const double SaveAfter = 1; // seconds, so that a slider does not write a file a frame

    readonly Stage stage = Stage.Current;
    readonly SortedDictionary<string, object> values = new(StringComparer.Ordinal);
    string? file;
    double saveAt = double.MaxValue;

    public Preferences()
    {
        stage.Arriving += SaveWhenDue;
        stage.Saving += Save;
    }

    /// <summary>Reads the file, and saves all later changes to it. Without a file, values last as long as the stage.</summary>
    public void Open(string path)
    {
        Save();
        values.Clear();
        file = Path.GetFullPath(path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        if (!TryRead(file))
            TryRead(Last);
    }

    public bool Has(string key) => values.ContainsKey(key);

    public string GetText(string key, string fallback = "") => values.GetValueOrDefault(key) as string ?? fallback;

    public int GetInt(string key, int fallback = 0) => values.GetValueOrDefault(key) is int value ? value : fallback;

    public float GetFloat(string key, float fallback = 0) => values.GetValueOrDefault(key) switch
    {
        float value => value,
        int value => value,
        _ => fallback,
    };

    public void Set(string key, string value) => Change(key, value);

    public void Set(string key, int value) => Change(key, value);

    public void Set(string key, float value)
    {
        if (!float.IsFinite(value))
            throw new ArgumentOutOfRangeException(nameof(value), $"\"{key}\" cannot be {value}.");
        Change(key, value);
    }

    public void Delete(string key)
    {
        if (values.Remove(key))
            NoteChange();
    }

    /// <summary>Writes all values now, if one has changed.</summary>
    public void Save()
    {
        if (file is null || saveAt == double.MaxValue)
            return;
        saveAt = double.MaxValue;
        try
        {
            string written = Disk.WriteBeside(file, Write());
            if (File.Exists(file))
                File.Move(file, Last, overwrite: true);
            File.Move(written, file, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            string why = Disk.IsFull(exception) ? "The disk is full." : exception.Message;
            stage.Log.Once($"The settings cannot be saved, they last until the program ends: {why}");
            NoteChange();
        }
    }

    public void Dispose()
    {
        Save();
        stage.Arriving -= SaveWhenDue;
        stage.Saving -= Save;
    }

    /// <summary>
    /// The file with the values before the last save, which is used if that was interrupted or its file was damaged.
    /// </summary>
    string Last => file + ".last";

    void Change(string key, object value)
    {
        if (values.TryGetValue(key, out object? old) && old.Equals(value))
            return;
        values[key] = value;
        NoteChange();
    }

    void NoteChange() => saveAt = Math.Min(saveAt, stage.Clock.RealTime + SaveAfter);

    void SaveWhenDue()
    {
        if (stage.Clock.RealTime >= saveAt)
            Save();
    }

    byte[] Write()
    {
        using var stream = new MemoryStream();
        using (var json = new Utf8JsonWriter(stream, new JsonWriterOptions { Indented = true }))
        {
            json.WriteStartObject();
            foreach (var (key, value) in values)
            {
                if (value is string text)
                    json.WriteString(key, text);
                else if (value is int integer)
                    json.WriteNumber(key, integer);
                else
                    json.WriteNumber(key, (float)value);
            }
            json.WriteEndObject();
        }
        return stream.ToArray();
    }

    static bool TryPutAside(string path)
    {
        try
        {
            File.Move(path, path + ".damaged", overwrite: true);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Reads the values of a file. A damaged file is renamed, so that it can be examined.</summary>
    bool TryRead(string path)
    {
        if (!File.Exists(path))
            return false;
        try
        {
            using var json = JsonDocument.Parse(File.ReadAllBytes(path));
            foreach (var entry in json.RootElement.EnumerateObject())
            {
                if (entry.Value.ValueKind == JsonValueKind.String)
                    values[entry.Name] = entry.Value.GetString()!;
                else if (entry.Value.TryGetInt32(out int integer))
                    values[entry.Name] = integer;
                else if (entry.Value.TryGetSingle(out float number) && float.IsFinite(number)) // no other could be saved again
                    values[entry.Name] = number;
            }
            return true;
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or FormatException)
        {
            values.Clear();
            string fate = TryPutAside(path) ? "is damaged and was put aside" : "is damaged";
            stage.Log.Line($"{path} {fate}; the values before it are used. {exception.Message}");
            return false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            stage.Log.Line($"{path} cannot be read; the values before it are used. {exception.Message}");
            return false;
        }
    }
}
