using System.Globalization;

namespace Orvo.Game;

/// <summary>The version of the program and of its content.</summary>
public class Version : IJsonSerializable
{
    /// <summary>The branches of the content server.</summary>
    public enum Type { Live, DEV }

    public const int TYPE_LIVE = 0, TYPE_DEV = 1, MAX_TYPE = 2;

    int mReplayVersion;

    public Version() { }

    public Version(Version src) => Copy(src);

    public Version(string? text) => Set(text);

    public int major { get; set => Change(ref field, value); }
    public int minor { get; set => Change(ref field, value); } = 5;
    public int fix { get; set => Change(ref field, value); }
    public int buildNumber { get; set; } = 1;

    /// <summary>The version of the content.</summary>
    public int resource { get; set => Change(ref field, value); } = 1;

    public int revision { get; set; } = 1;

    /// <summary>
    /// The version of the replay format: the digits of the first four parts in a row. Two programs can play each other's replays
    /// if it is the same.
    /// </summary>
    public int replayVersion
    {
        get
        {
            if (mReplayVersion == 0)
                mReplayVersion = long.TryParse(Format("{0}{1}{2}{3}", major, minor, fix, resource), out long all) ? (int)all : 0;
            return mReplayVersion;
        }
    }

    void Change(ref int part, int value)
    {
        part = value;
        mReplayVersion = 0;
    }

    public void Copy(Version src) => (major, minor, fix, buildNumber, resource, revision) =
        (src.major, src.minor, src.fix, src.buildNumber, src.resource, src.revision);

    /// <summary>
    /// Parses "1.2.3", "1.2.3.45" or "1.2.3.45.r6", with blanks or points between the parts. Any other text results in zeros.
    /// </summary>
    public void Set(string? text)
    {
        major = minor = fix = buildNumber = resource = revision = 0;
        string[] parts = text?.Split(' ', '.') ?? [];
        if (parts.Length is < 3 or > 5)
            return;
        major = Number(parts[0]);
        minor = Number(parts[1]);
        fix = Number(parts[2]);
        if (parts.Length > 3)
            buildNumber = Number(parts[3]);
        if (parts.Length > 4 && parts[4].Length > 0)
            resource = Number(parts[4][1..]);
    }

    static int Number(string part) =>
        int.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;

    public override string ToString() => Format("{0}.{1}.{2}.{3}", major, minor, fix, buildNumber);

    public string ToSmallString() => Format("{0}.{1}.{2}", major, minor, fix);

    public string ToNameString() => Format("{0}.{1}.{2}.{3}.r{4}", major, minor, fix, buildNumber, resource);

    public string ToMarkString() => Format("Ver {0} ", ToNameString());

    public string ToFullString() => Format("{0} rev{1}", ToMarkString(), revision);

    /// <summary>The name of a version's folder on the content server.</summary>
    public string ToFolderString() =>
        Format("{0:000}.{1:000}.{2:000}.{3:0000000}.r{4:0000000}", major, minor, fix, buildNumber, resource);

    public static string? ToTypeString(int type) => type switch { TYPE_LIVE => "Live", TYPE_DEV => "DEV", _ => null };

    static string Format(string format, params ReadOnlySpan<object?> parts) =>
        string.Format(CultureInfo.InvariantCulture, format, parts);

    public virtual JSONNode Serialize()
    {
        var node = JSONNode.Object();
        node[JK.VERSION.Major] = major;
        node[JK.VERSION.Minor] = minor;
        node[JK.VERSION.Fix] = fix;
        node[JK.VERSION.BuildNumber] = buildNumber;
        node[JK.VERSION.Resource] = resource;
        node[JK.VERSION.Revision] = revision;
        return node;
    }

    public virtual bool Deserialize(JSONNode node)
    {
        if (node.IsNone)
            return false;
        major = node[JK.VERSION.Major].Int;
        minor = node[JK.VERSION.Minor].Int;
        fix = node[JK.VERSION.Fix].Int;
        buildNumber = node[JK.VERSION.BuildNumber].Int;
        resource = node[JK.VERSION.Resource].Int;
        revision = node[JK.VERSION.Revision].Int;
        return true;
    }
}
