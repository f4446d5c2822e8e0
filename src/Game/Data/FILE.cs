using System.Globalization;
using System.Text;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The program's own documents: JSON, enciphered as a whole with the key for files.</summary>
public static class FILE
{
    public static class COMMON
    {
        /// <summary>Kinds of data files.</summary>
        public enum Type { NONE, CONFIG, RESOURCE, MAP, LEVEL, WORLD }

        public const int VERSION_MAP = 4, VERSION_LEVEL = 4, VERSION_WORLD = 3;
    }

    /// <summary>The header of every data file of the editors. Files with more data write it into the same object.</summary>
    public class Header : IJsonSerializable
    {
        public string? Company = OrvoC.COMPANY_NAME;
        public string? Project = OrvoC.PROJECT_NAME;
        public COMMON.Type Type;
        public int Version;

        public virtual JSONNode Serialize() => WriteHeader(Company, Project, Type, Version);

        public virtual bool Deserialize(JSONNode node)
        {
            if (node.IsNone)
                return false;
            (Company, Project, Type, Version) = ReadHeader(node);
            return true;
        }

        /// <summary>Writes an array of records. Without records the key is left out.</summary>
        protected static void Write<T>(JSONNode node, string key, T[] records) where T : IJsonSerializable
        {
            if (records.Length > 0)
                node[key] = JSONNode.Array(records, record => record.Serialize());
        }

        protected static T[] Read<T>(JSONNode array) where T : struct, IJsonSerializable
        {
            var records = new T[array.Items.Count];
            for (int i = 0; i < records.Length; i++)
                records[i].Deserialize(array[i]);
            return records;
        }

        protected static Point2 PointOf(JSONNode node) => OrZero(Point2.ToPoint2, node);

        /// <summary>Parses a value. A malformed one counts as zero.</summary>
        protected static T OrZero<T>(Func<string, T> parse, JSONNode node) where T : struct
        {
            try
            {
                return parse(node.Text);
            }
            catch (Exception exception) when (exception is FormatException or OverflowException)
            {
                return default;
            }
        }
    }

    /// <summary>The header of data files for records that are components of a scene object.</summary>
    public class MonoHeader : Component, IJsonSerializable
    {
        public string? Company = OrvoC.COMPANY_NAME;
        public string? Project = OrvoC.PROJECT_NAME;
        public COMMON.Type Type;
        public int Version;

        public virtual JSONNode Serialize() => WriteHeader(Company, Project, Type, Version);

        public virtual bool Deserialize(JSONNode node)
        {
            if (node.IsNone)
                return false;
            (Company, Project, Type, Version) = ReadHeader(node);
            return true;
        }
    }

    /// <summary>The packages of one version of the content: "resources.json".</summary>
    public sealed class Resource : IJsonSerializable
    {
        public string? Company = OrvoC.COMPANY_NAME;
        public string? Project = OrvoC.PROJECT_NAME;
        public string? Date = DateTime.Now.ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture);
        public int Version;
        public List<PackageInfo>? Packages = [];

        /// <summary>Adds a package unless its file is listed already.</summary>
        public void AddPackage(PackageInfo? info)
        {
            Packages ??= [];
            if (info is not null && FindPackage(info.File) is null)
                Packages.Add(info);
        }

        /// <summary>The package of a file, by its exact name.</summary>
        public PackageInfo? FindPackage(string? path) => path is null ? null : Packages?.Find(info => info.File == path);

        /// <summary>All packages by their files, for many look-ups.</summary>
        public Dictionary<string, PackageInfo> ByFile()
        {
            var byFile = new Dictionary<string, PackageInfo>();
            foreach (var info in Packages ?? [])
            {
                if (info.File is not null)
                    byFile.TryAdd(info.File, info);
            }
            return byFile;
        }

        public bool RemovePackage(PackageInfo? info) => info is not null && Packages?.Remove(info) == true;

        public bool RemovePackage(string? path) => RemovePackage(FindPackage(path));

        public JSONNode Serialize()
        {
            var node = JSONNode.Object();
            node[JK.COMMON.Company] = Company;
            node[JK.COMMON.Project] = Project;
            node[JK.COMMON.Date] = Date;
            node[JK.COMMON.Version] = Version;
            if (Packages is { Count: > 0 })
                node[JK.RESPURCES.Packages] = JSONNode.Array(Packages, info => info.Serialize());
            return node;
        }

        public bool Deserialize(JSONNode node)
        {
            if (node.IsNone)
                return false;
            Company = Text(node, JK.COMMON.Company);
            Project = Text(node, JK.COMMON.Project);
            Date = Text(node, JK.COMMON.Date);
            Version = node[JK.COMMON.Version].Int;
            var known = ByFile();
            foreach (var item in node[JK.RESPURCES.Packages].Items)
            {
                var info = new PackageInfo();
                info.Deserialize(item);
                if (info.File is null || known.TryAdd(info.File, info))
                    (Packages ??= []).Add(info);
            }
            return true;
        }
    }

    /// <summary>A package of the list, identified by its file.</summary>
    public sealed class PackageInfo : IJsonSerializable
    {
        public string? File;
        public string? Date;
        public bool Compress;

        /// <summary>The number of bytes to download.</summary>
        public long Size;

        // The client compares these with those that it has noted; it never computes them.
        public string? Hash;
        public uint CRC;

        public JSONNode Serialize()
        {
            var node = JSONNode.Object();
            node[JK.PACKAGE.File] = File;
            node[JK.PACKAGE.Date] = Date;
            node[JK.PACKAGE.Compress] = Compress;
            node[JK.PACKAGE.Size] = Size;
            if (Hash is not null) // or it would come back as a text, and differ from the server's none
                node[JK.PACKAGE.Hash] = Hash;
            node[JK.PACKAGE.CRC] = CRC;
            return node;
        }

        public bool Deserialize(JSONNode node)
        {
            if (node.IsNone)
                return false;
            File = Text(node, JK.PACKAGE.File);
            Date = Text(node, JK.PACKAGE.Date);
            Compress = node[JK.PACKAGE.Compress].Bool;
            Size = node[JK.PACKAGE.Size].Long;
            Hash = Text(node, JK.PACKAGE.Hash);
            CRC = node[JK.PACKAGE.CRC].UInt;
            return true;
        }

        /// <summary>Makes this record a copy of another one, in spite of the name.</summary>
        public void CopyTo(PackageInfo info) =>
            (File, Date, Compress, Size, Hash, CRC) = (info.File, info.Date, info.Compress, info.Size, info.Hash, info.CRC);
    }

    public static string? ToJsonString(this IJsonSerializable record) => JsonHelper.SerializeString(record);

    /// <summary>Serializes and enciphers a document.</summary>
    public static byte[] ToJsonBuffer(this IJsonSerializable record)
    {
        byte[] bytes = JsonHelper.SerializeBuffer(record) ?? [];
        EncryptRoll.Encode(bytes, bytes.Length, GameContext.Of<CipherKeys>().File);
        return bytes;
    }

    /// <summary>
    /// Fills a record from a text. Returns false if the text is no document, for example because it was enciphered with another
    /// key.
    /// </summary>
    public static bool FromJson(this IJsonSerializable record, string? text)
    {
        try
        {
            return JsonHelper.Deserialize(text) is { IsNone: false } node && record.Deserialize(node);
        }
        catch (FormatException)
        {
            return false;
        }
    }

    /// <summary>Deciphers the bytes in place, then fills a record from them.</summary>
    public static bool FromJson(this IJsonSerializable record, byte[]? bytes)
    {
        if (bytes is null)
            return false;
        EncryptRoll.Decode(bytes, bytes.Length, GameContext.Of<CipherKeys>().File);
        return record.FromJson(Encoding.UTF8.GetString(bytes));
    }

    /// <summary>A text of a document. An absent key gives null, an empty text does not.</summary>
    static string? Text(JSONNode node, string key) => node[key].IsNone ? null : node[key].Text;

    static JSONNode WriteHeader(string? company, string? project, COMMON.Type type, int version)
    {
        var node = JSONNode.Object();
        node[JK.COMMON.Company] = company;
        node[JK.COMMON.Project] = project;
        node[JK.FILE.Type] = (int)type;
        node[JK.FILE.Version] = version;
        return node;
    }

    static (string?, string?, COMMON.Type, int) ReadHeader(JSONNode node) =>
        (Text(node, JK.COMMON.Company), Text(node, JK.COMMON.Project), (COMMON.Type)node[JK.FILE.Type].Int,
            node[JK.FILE.Version].Int);
}
