namespace Orvo.Game.OrvoE;

/// <summary>The keys of the old format, which kept an island in a map file and its buildings in a level file.</summary>
public static class OLDMAPDATA
{
    public static class MAP
    {
        public const string Name = nameof(Name), Model = nameof(Model), Size = nameof(Size), Tiles = nameof(Tiles);
        public const string Sections = nameof(Sections), ObstacleAreas = nameof(ObstacleAreas), Decos = nameof(Decos);
    }

    public static class LEVEL
    {
        public const string MapFile = nameof(MapFile), Player = nameof(Player), Formation = nameof(Formation);
        public const string Buildings = nameof(Buildings);
    }

    public static class MAP_SECTION
    {
        public const string Index = nameof(Index), ObstacleDID = nameof(ObstacleDID);
        public const string DecoDID = nameof(DecoDID), DecoRotation = nameof(DecoRotation);
    }

    public static class BUILDING
    {
        public const string DID = nameof(DID), Level = nameof(Level), Position = nameof(Position);
    }

    public static class DECO
    {
        public const string DID = nameof(DID), Index = nameof(Index), Position = nameof(Position);
    }
}

/// <summary>The import of the old format, whose tiles and sections count from the opposite corner.</summary>
public sealed partial class StageTool
{
    /// <summary>The old id of the first decoration in category 0.</summary>
    const int FirstOldDecoID = 18;

    /// <summary>Imports an island from a map file and a level file.</summary>
    /// <exception cref="ToolException">A file is damaged or foreign. The island that is open stays.</exception>
    public void Load(string mapDataPath, string? levelDataPath) =>
        Open(LoadOlds(mapDataPath, levelDataPath), ToolFolder.NameOf(mapDataPath));

    /// <summary>Converts a pair of files to a layout. A missing file adds nothing.</summary>
    public static StageAsset LoadOlds(string mapDataPath, string? levelDataPath)
    {
        var stage = new StageAsset();
        ReadOld(mapDataPath, OLDMAPDATA.MAP.Size, map =>
        {
            stage.mapSize = Point2.ToPoint2(map[OLDMAPDATA.MAP.Size].Text);
            stage.sections =
            [
                .. from section in map[OLDMAPDATA.MAP.Sections].Items
                   let id = section[OLDMAPDATA.MAP_SECTION.ObstacleDID].UInt
                   where id != 0
                   select new StageAsset.Section(
                       id, Mirrored(section[OLDMAPDATA.MAP_SECTION.Index], stage.mapSize / MapSection.TILE_EDGE)),
            ];
            stage.decos =
            [
                .. map[OLDMAPDATA.MAP.Decos].Items.Select(deco => new StageAsset.Deco(
                    deco[OLDMAPDATA.DECO.DID].Int - FirstOldDecoID, deco[OLDMAPDATA.DECO.Index].Int,
                    Mirrored(deco[OLDMAPDATA.DECO.Position], stage.mapSize))),
            ];
        });
        ReadOld(levelDataPath, OLDMAPDATA.LEVEL.Buildings, level => stage.buildings =
        [
            .. level[OLDMAPDATA.LEVEL.Buildings].Items.Select(building => new StageAsset.Building(
                building[OLDMAPDATA.BUILDING.DID].UInt, building[OLDMAPDATA.BUILDING.Level].Int,
                Mirrored(building[OLDMAPDATA.BUILDING.Position], stage.mapSize))),
        ]);
        Drafts.Check(stage, mapDataPath);
        return stage;

        static Point2 Mirrored(JSONNode point, Point2 size) => size - new Point2(1, 1) - Point2.ToPoint2(point.Text);
    }

    /// <summary>
    /// Reads a file, if there is one, and passes its document on. A document without the key is of another kind and is refused.
    /// </summary>
    static void ReadOld(string? path, string key, Action<JSONNode> take)
    {
        if (!File.Exists(path))
            return;
        byte[] bytes = ToolFolder.ReadFile(path, ToolFolder.MostBytes);
        EncryptRoll.Decode(bytes, bytes.Length, FileHelper.EncryptionKey);
        bool isRead;
        try
        {
            var document = JsonHelper.Deserialize(bytes);
            isRead = !document[key].IsNone && document[JK.STAGEASSET.CameraType].IsNone;
            if (isRead)
                take(document);
        }
        catch (Exception fault) when (fault is FormatException or OverflowException)
        {
            isRead = false;
        }
        ToolFolder.Demand(isRead, path, "is damaged, or no such file of the old format");
    }
}
