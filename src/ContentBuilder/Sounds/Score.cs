using System.Globalization;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>
/// A tune that goes round without a seam, or with loops="no" one that ends. Its parts are written in notes:
/// "C4 E4:2 -:1 C3+G3+E4 | [verse]" are a note, one of two beats, a rest of one, a chord, the end of a bar and a phrase that is
/// written once and played often. A note without a length takes the one before it.
/// </summary>
public sealed class Score
{
    readonly Element root;
    readonly float beat;
    readonly float bar;
    readonly Dictionary<string, (Element Place, string Notes)> phrases = [];
    readonly Dictionary<string, List<Layer>> band;

    Score(Element root, Dictionary<string, List<Layer>> band)
    {
        this.root = root;
        this.band = band;
        beat = 60 / root.Number("tempo", 100);
        bar = root.Number("beats", 4);
    }

    /// <summary>Makes the sound of a tune.</summary>
    /// <param name="file">The file of the tune.</param>
    /// <param name="band">The instruments that all tunes share.</param>
    public static Sound Make(string file, string band)
    {
        var instruments = Sheet.Read(band, "band", root => root.Children.ToDictionary(
            child => child.Text("name", ""), child => child.Children.Select(layer => new Layer(layer)).ToList()));
        return Sheet.Read(file, "music", root => new Score(root, instruments).Make());
    }

    Sound Make()
    {
        float room = root.Number("room", 1.6f), end = 0;
        foreach (var child in root.Children)
        {
            if (child.Name == "phrase")
                phrases[child.Text("name", "")] = (child, child.Text("notes", ""));
        }
        var plays = new List<(Layer Layer, Note Note)>();
        foreach (var part in root.Children)
        {
            if (part.Name != "part")
                continue;
            float length = ReadPart(part, plays);
            if (end > 0 && MathF.Abs(length - end) > 0.01f)
                throw Fault(part, $"this part has {length} beats, the first one {end}");
            end = length;
        }
        var tape = new Tape(end * beat + 4);
        foreach (var (layer, note) in plays)
            layer.Play(tape, note);
        tape.AddRoom(room);
        if (root.Value("loops", true))
            tape.FoldInto((int)(end * beat * Tape.Rate));
        else
            tape.Trim();
        return tape.Develop(root.Number("loudness", -24), stereo: true);
    }

    /// <summary>Adds all notes of a part to a list, and returns the part's length in beats.</summary>
    float ReadPart(Element part, List<(Layer, Note)> plays)
    {
        string by = part.Text("by", "");
        if (!band.TryGetValue(by, out var layers))
            throw Fault(part, $"nobody in the band plays \"{by}\"");
        float volume = part.Number("volume", 1), shift = part.Number("shift");
        var pattern = part.Value<List<int>>("pattern", []);
        float step = part.Number("each", 0.5f), swing = part.Number("swing"), at = 0;
        foreach (var (tones, length) in Read(part, part.Text("notes", "")))
        {
            if (tones.Length > 0 && pattern.Count > 0)
            {
                for (int i = 0; i * step < length - 0.001f; i++)
                {
                    int wanted = pattern[i % pattern.Count];
                    if (wanted > 0) // above the chord it goes on an octave higher
                        Add(tones[(wanted - 1) % tones.Length] + 12 * ((wanted - 1) / tones.Length), at + i * step, step);
                }
            }
            else
            {
                foreach (float tone in tones)
                    Add(tone, at, length);
            }
            at += length;
        }
        return at;

        void Add(float tone, float when, float length)
        {
            float inBar = when % bar;
            float accent = inBar < 0.01f ? 1 : inBar % 1 < 0.01f ? 0.9f : 0.78f;
            if (inBar % 1 is > 0.4f and < 0.6f)
                when += swing;
            foreach (var layer in layers)
                plays.Add((layer, new Note(when * beat, length * beat * 0.97f, tone + shift, volume * accent)));
        }
    }

    IEnumerable<(float[] Tones, float Length)> Read(Element place, string notes)
    {
        float length = 1, at = 0;
        foreach (string word in notes.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (word == "|")
            {
                if (MathF.Abs(at % bar) > 0.01f && MathF.Abs(at % bar - bar) > 0.01f)
                    throw Fault(place, $"a bar ends after {at % bar} of {bar} beats, {(int)(at / bar) + 1} bars in");
                continue;
            }
            if (word is ['[', .. var name, ']'])
            {
                if (!phrases.TryGetValue(name, out var phrase))
                    throw Fault(place, $"there is no phrase \"{name}\"");
                foreach (var played in Read(phrase.Place, phrase.Notes))
                {
                    yield return played;
                    at += played.Length;
                }
                continue;
            }
            string[] parts = word.Split(':');
            if (parts.Length > 1 && !float.TryParse(parts[1], CultureInfo.InvariantCulture, out length))
                throw Fault(place, $"\"{word}\" has no length after its colon");
            yield return (parts[0] == "-" ? [] : Array.ConvertAll(parts[0].Split('+'), tone => ReadTone(place, tone)), length);
            at += length;
        }
    }

    static float ReadTone(Element place, string tone) =>
        Note.TryRead(tone, out float pitch) ? pitch : throw Fault(place, $"\"{tone}\" is no note such as \"F#4\"");

    static FaultException Fault(Element place, string what) => new(place.File, place.Line, what);
}
