/*
 * Builds the short sounds of one file, each from an element whose children are layers with notes.
 * Make(file) goes through Sheet, which rejects attributes that nobody read; each patch then
 * gathers its notes, plays them on one tape, adds the room, and either closes the loop or trims
 * the end. The result is mono.
 */
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>
/// A short sound, made of layers that each play a few notes. One file holds a family of them, so that they are tuned together.
/// </summary>
public sealed class SoundPatch
{
    readonly Element element;

    public SoundPatch(Element element) => this.element = element;

    string Name => element.Text("name") ?? throw new FaultException(element.File, element.Line, "a sound needs a name");

    /// <summary>Makes all sounds of a file, by their names.</summary>
    public static List<KeyValuePair<string, Sound>> Make(string file) => Sheet.Read(file, "sounds", root =>
        root.Children.Select(child => new SoundPatch(child)).Select(patch => KeyValuePair.Create(patch.Name, patch.Make()))
            .ToList());

    public Sound Make()
    {
        float loop = element.Number("loop"), room = element.Number("room", 0.4f);
        float shift = element.Number("shift"), loudness = element.Number("loudness", -22);
        var notes = new List<(Layer Layer, Note Note)>();
        foreach (var child in element.Children)
            Read(child, loop, shift, notes);
        const float overlap = 0.25f;
        // A loop of 2 seconds gets a tape of 2.25, whose surplus BlendInto works with. Otherwise
        // the last note to fade sets the end, so at least one note is needed.
        float end = loop > 0 ? loop + overlap : notes.Max(play => play.Note.Start + play.Layer.LengthOf(play.Note)) + room;
        var tape = new Tape(end);
        foreach (var (layer, note) in notes)
            layer.Play(tape, note);
        if (room > 0)
            tape.AddRoom(room);
        if (loop > 0)
            tape.BlendInto((int)(loop * Tape.Rate));
        else
            tape.Trim();
        return tape.Develop(loudness, stereo: false);
    }

    static void Read(Element element, float loop, float shift, List<(Layer, Note)> notes)
    {
        var layer = new Layer(element);
        float at = element.Number("at"), every = element.Number("every", 0.08f), fading = element.Number("fading", 1);
        // In a loop the notes outlast the tape by 0.75 seconds, so no release is heard at the
        // seam. The length attribute is then left unread, and Sheet reports it.
        float length = loop > 0 ? loop + 1 : element.Number("length", 0.05f);
        int repeat = element.Value("repeat", 1);
        // Time and volume run on through the repeats: one note with repeat 3 and fading 0.5 sounds
        // at 1, 0.5 and 0.25. A rest takes time but does not fade.
        float volume = 1;
        for (int i = 0; i < repeat; i++)
        {
            foreach (string name in element.Text("notes", "A4").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                if (name == "-")
                {
                    at += every;
                    continue;
                }
                foreach (string tone in name.Split('+'))
                {
                    if (!Note.TryRead(tone, out float pitch))
                        throw new FaultException(element.File, element.Line, $"\"{tone}\" is no note such as \"F#4\"");
                    notes.Add((layer, new Note(at, length, pitch + shift, volume)));
                }
                at += every;
                volume *= fading;
            }
        }
    }
}
