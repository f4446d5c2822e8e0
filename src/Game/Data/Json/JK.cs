/*
 * Holds the member names by which JSON documents are written and looked up, sorted into groups.
 * Each constant takes its text from its own identifier through nameof, so renaming a constant also
 * renames the key in the document. Data stored under the old key would then read as none, because
 * the lookup in JSONNode is case-sensitive and does not throw. The names of the groups never
 * become part of a key.
 */
namespace Orvo.Game;

/// <summary>The keys of the program's own JSON documents.</summary>
public static class JK
{
    public static class COMMON
    {
        public const string Company = nameof(Company), Product = nameof(Product), Project = nameof(Project);
        public const string Date = nameof(Date), Version = nameof(Version);
    }

    /// <summary>
    /// Version is the same text here as in COMMON, so only the object that holds the member tells
    /// the two apart.
    /// </summary>
    public static class FILE
    {
        public const string Type = nameof(Type), Version = nameof(Version);
    }

    public static class RESPURCES
    {
        public const string Packages = nameof(Packages);
    }

    public static class PACKAGE
    {
        public const string File = nameof(File), Date = nameof(Date), Compress = nameof(Compress), Size = nameof(Size);
        public const string Hash = nameof(Hash), CRC = nameof(CRC);
    }

    /// <summary>
    /// nameof gives the bare identifier: Major is the text "Major", not "VERSION.Major".
    /// </summary>
    public static class VERSION
    {
        public const string Major = nameof(Major), Minor = nameof(Minor), Fix = nameof(Fix), BuildNumber = nameof(BuildNumber);
        public const string Resource = nameof(Resource), Revision = nameof(Revision);
    }

    /// <summary>
    /// Texts repeat between the nested groups: DataID is in SECTION and BUILDING, Center in DECO
    /// and BUILDING. Changing one leaves the other as it is.
    /// </summary>
    public static class STAGEASSET
    {
        public const string Size = nameof(Size), CameraType = nameof(CameraType), CameraPos = nameof(CameraPos);
        public const string Sections = nameof(Sections), Decos = nameof(Decos), Buildings = nameof(Buildings);

        public static class SECTION
        {
            public const string DataID = nameof(DataID), SectPos = nameof(SectPos);
        }

        public static class DECO
        {
            public const string Category = nameof(Category), Index = nameof(Index), Center = nameof(Center);
        }

        public static class BUILDING
        {
            public const string DataID = nameof(DataID), Level = nameof(Level), Center = nameof(Center);
        }
    }

    public static class WARDIRECTIONDATA
    {
        public const string MapName = nameof(MapName), ReplayCover = nameof(ReplayCover), WarInfos = nameof(WarInfos);
        public const string ActionType = nameof(ActionType), DelayTime = nameof(DelayTime), TimeScale = nameof(TimeScale);
        public const string ArmsID = nameof(ArmsID), ArmsLv = nameof(ArmsLv), TargetPos = nameof(TargetPos);
        public const string CutSceneID = nameof(CutSceneID), Comment = nameof(Comment);
        public const string CameraDistance = nameof(CameraDistance), CameraDuration = nameof(CameraDuration);
    }

    public static class AlarmRecorder
    {
        public const string AlarmKey = nameof(AlarmKey), RecordedIds = nameof(RecordedIds);
    }

    public static class NoticeRecorder
    {
        public const string NoticeKey = nameof(NoticeKey), Records = nameof(Records);
    }
}
