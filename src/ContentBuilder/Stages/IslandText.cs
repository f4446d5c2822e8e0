/*
 * Reads an island's text file into tiles, buildings, landmarks and obstacle numbers, which the
 * checks, the packing and the raid script then ask for. The constructor does the reading in a
 * fixed order: header words come first because they set the map's corner and the meaning of
 * letters, then the map fills the grid of signs, woods and buildings are found in it, and the
 * optional obstacle numbers come last. The first fault throws, so no half-read island gets out.
 * Tiles count from the lower left but the file runs from the top, so rows are turned over.
 */
using Orvo.Game;

namespace Orvo.ContentBuilder;

/// <summary>An island as it is drawn in letters; content/stages/README.md describes the format.</summary>
sealed class IslandText
{
    public const int Size = 50, Edge = 5, Sections = Size / Edge;

    /// <summary>The letters of woods: plain ones, then the landmarks in the order of their category.</summary>
    const string Woods = "#^~%";

    static readonly string[] knownWords = ["idea", "corner", "look", "captain", "uid", "lighthouse", "player", "stock"];

    /// <summary>
    /// ReadWord changes this for one file, so it belongs to the instance; More is added to the
    /// level that Building.At finds.
    /// </summary>
    readonly Dictionary<char, (string Name, int More)> letters = new()
    {
        ['H'] = ("HQ", 0), ['O'] = ("Office", 0), ['M'] = ("GoldMill", 0), ['S'] = ("Sawmill", 0), ['D'] = ("Drill", 0),
        ['P'] = ("Pump", 0), ['g'] = ("GoldStore", 0), ['w'] = ("WoodStore", 0), ['t'] = ("TitanStore", 0),
        ['f'] = ("FuelStore", 0), ['A'] = ("Armory", 0), ['L'] = ("Lab", 0), ['G'] = ("GuildHall", 0), ['R'] = ("Radar", 0),
        ['K'] = ("Kiln", 0), ['V'] = ("Vault", 0), ['h'] = ("House", 0), ['T'] = ("Tower", 0), ['C'] = ("Gun", 0),
        ['Z'] = ("Coil", 0), ['X'] = ("Launcher", 0), ['*'] = ("Mine", 0),
    };

    readonly Dictionary<string, (string Text, int Line)> words = [];
    readonly IReadOnlyDictionary<string, BuildingData[]> kinds;
    /// <summary>
    /// Indexed by x and y, with y upwards; '\0' marks the tiles that the map does not draw.
    /// </summary>
    readonly char[,] signs = new char[Size, Size];
    Point2 corner;
    int height;

    /// <summary>A building, with its lower left tile as its corner.</summary>
    public sealed record Building(string Name, BuildingData[] Levels, int More, Point2 Corner)
    {
        /// <summary>
        /// Inside the record this hides the island's Size of 50 tiles.
        /// </summary>
        public int Size => Levels[0].gridSize;
        public bool IsHeadquarters => Levels[0].buildingType == BUILDING_TYPE.HQ;

        /// <summary>The building's row: the highest level that such a lighthouse allows, plus the offset of its letter.</summary>
        public BuildingData At(int lighthouse)
        {
            // Takes the last row whose requirement the lighthouse meets; no requirement counts as
            // 0. If levels 1 to 4 require 1, 1, 2 and 3, a lighthouse of level 2 gives level 3,
            // and an offset of -1 makes it 2.
            int level = IsHeadquarters
                ? lighthouse
                : (Levels.LastOrDefault(row => (row.requiredBuildingLv?[0] ?? 0) <= lighthouse)?.lv ?? 1) + More;
            // Clamping keeps a large offset within the table. The index relies on rows in order of
            // level, from 1 without gaps.
            return Levels[int.Clamp(level, 1, Levels.Length) - 1];
        }

        public override string ToString() => $"{Name} at {Corner.x} {Corner.y}";
    }

    /// <exception cref="FaultException">The first thing that cannot be read.</exception>
    public IslandText(string file, IReadOnlyDictionary<string, BuildingData[]> kinds)
    {
        (File, this.kinds) = (file, kinds);
        string[] lines = [.. System.IO.File.ReadLines(file).Select(line => line.TrimEnd())];
        int map = Array.IndexOf(lines, "map"), woods = Array.IndexOf(lines, "woods");
        if (map < 0 || woods >= 0 && woods < map)
            throw Fault(1, "there is no line \"map\"");
        // Counted from 1, this is the line of "map"; counted from 0, it is the index of the first
        // row, which is how the slice below uses it.
        MapLine = map + 1;
        for (int i = 0; i < map; i++)
            ReadWord(lines[i], i + 1);
        ReadMap([.. lines[MapLine..(woods < 0 ? lines.Length : woods)].TakeWhile(line => line.Length > 0)]);
        FindWoods();
        FindBuildings();
        if (woods >= 0)
            ReadNumbers(lines, woods + 1);
    }

    public string File { get; }
    public string Name => Path.GetFileNameWithoutExtension(File);
    public int MapLine { get; }
    public List<Building> Buildings { get; } = [];
    public List<(int Index, Point2 Tile)> Landmarks { get; } = [];

    /// <summary>The ids of the obstacles, by section; only the players' starting town has them.</summary>
    public Dictionary<Point2, (uint Id, int Line)> Obstacles { get; } = [];

    public static IEnumerable<Point2> Square(Point2 corner, int size) =>
        from x in Enumerable.Range(corner.x, size) from y in Enumerable.Range(corner.y, size) select new Point2(x, y);

    /// <summary>
    /// Undrawn tiles and those outside the grid count as woods, while the letters of buildings
    /// count as open.
    /// </summary>
    public bool IsOpen(Point2 tile) => SignAt(tile) is not '\0' and var sign && !Woods.Contains(sign);

    /// <summary>
    /// The lower left tile speaks for the whole section, because FindWoods refuses mixed ones.
    /// </summary>
    public bool IsClosed(Point2 section) => !IsOpen(section * Edge);

    public bool Has(string word) => words.ContainsKey(word);

    public string Text(string word) =>
        words.TryGetValue(word, out var said) ? said.Text : throw Fault(1, $"\"{word}\" is missing");

    public int[] Numbers(string word, int count)
    {
        string[] parts = Split(Text(word));
        return parts.Length == count && Array.TrueForAll(parts, part => int.TryParse(part, out int number) && number >= 0)
            ? Array.ConvertAll(parts, int.Parse)
            : throw Fault(LineOf(word), $"\"{word}\" takes {count} whole numbers");
    }

    /// <summary>
    /// Throws KeyNotFoundException for a word that the file lacks, so read it with Text or Numbers
    /// first.
    /// </summary>
    public int LineOf(string word) => words[word].Line;

    /// <summary>The line of the file in which a tile is drawn; that of "map" for one beyond the drawing.</summary>
    public int LineOf(Point2 tile) => SignAt(tile) == '\0' ? MapLine : MapLine + corner.y + height - tile.y;

    public FaultException Fault(int line, string message) => new(File, line, message);

    char SignAt(Point2 tile) => tile is { x: >= 0 and < Size, y: >= 0 and < Size } ? signs[tile.x, tile.y] : '\0';

    static string[] Split(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    void ReadWord(string text, int line)
    {
        int more = 0;
        switch (Split(text))
        {
            case [] or [['#', ..], ..]:
                break;
            // A line such as "T Tower -1" gives a letter a new meaning in this file. If the third
            // word is no whole number, the line falls through to the last case.
            case [[var letter], var name, .. var rest] when rest is [] || rest is [var number] && int.TryParse(number, out more):
                letters[letter] = (kinds.ContainsKey(name)
                    ? name : throw Fault(line, $"there is no building called {name}"), more);
                break;
            case [var word, .. var rest] when knownWords.Contains(word):
                words[word] = (string.Join(' ', rest), line);
                break;
            default:
                throw Fault(line, $"nobody knows what \"{text}\" means");
        }
    }

    void ReadMap(string[] rows)
    {
        int width = rows.Length > 0 ? rows[0].Length : 0;
        height = rows.Length;
        corner = Has("corner") ? new Point2(Numbers("corner", 2)) : Point2.zero;
        if (Array.FindIndex(rows, row => row.Length != width) is >= 0 and var odd)
            throw Fault(MapLine + 1 + odd, "all rows of the map are equally long");
        if (width == 0 || width % Edge != 0 || height % Edge != 0 || corner.x % Edge != 0 || corner.y % Edge != 0)
            throw Fault(MapLine, $"a map is made of whole sections of {Edge} x {Edge}");
        // Subtracting avoids the overflow that adding the width to a huge corner could cause.
        if (corner.x > Size - width || corner.y > Size - height)
            throw Fault(MapLine, $"the map lies outside the {Size} x {Size} tiles");
        // The top row gets the highest y: with the corner at y 10 and 20 rows, row 0 goes to y 29
        // and row 19 to y 10.
        for (int row = 0; row < height; row++)
        {
            for (int x = 0; x < width; x++)
                signs[corner.x + x, corner.y + height - 1 - row] = rows[row][x];
        }
    }

    void FindWoods()
    {
        foreach (var tile in Square(Point2.zero, Size))
        {
            var section = tile / Edge;
            if (IsOpen(tile) == IsClosed(section))
                throw Fault(LineOf(tile), $"the section {section.x} {section.y} is woods and open ground at once");
            // Index 0 is plain woods, so '^', '~' and '%' become landmarks 0, 1 and 2.
            if (Woods.IndexOf(SignAt(tile)) is > 0 and var landmark)
                Landmarks.Add((landmark - 1, tile));
        }
    }

    /// <summary>
    /// Finds the buildings in the order of reading, so that the first letter of each that is met is its upper left one.
    /// </summary>
    void FindBuildings()
    {
        bool[,] taken = new bool[Size, Size];
        for (int i = 0; i < Size * Size; i++)
        {
            // The tile for i = 0 is 0 49, and for i = 50 it is 0 48.
            var tile = new Point2(i % Size, Size - 1 - i / Size);
            char sign = SignAt(tile);
            if (!IsOpen(tile) || sign == '.' || taken[tile.x, tile.y])
                continue;
            if (!letters.TryGetValue(sign, out var letter) || !kinds.TryGetValue(letter.Name, out var levels))
                throw Fault(LineOf(tile), $"nobody knows what \"{sign}\" at {tile.x} {tile.y} is");
            int size = levels[0].gridSize;
            // The tile met is the upper left one, so the corner lies size - 1 lower: from y 30, a
            // size of 3 starts at y 28.
            var building = new Building(letter.Name, levels, letter.More, new Point2(tile.x, tile.y - size + 1));
            foreach (var ground in Square(building.Corner, size))
            {
                // The sign is tested first: outside the grid it is '\0', which ends the test
                // before taken is read out of range.
                if (SignAt(ground) != sign || taken[ground.x, ground.y])
                    throw Fault(LineOf(tile), $"{building} is not a square of {size} x {size} of its own");
                taken[ground.x, ground.y] = true;
            }
            Buildings.Add(building);
        }
    }

    void ReadNumbers(string[] lines, int first)
    {
        for (int row = 0; row < Sections; row++)
        {
            int line = first + row + 1;
            if (Split(lines.ElementAtOrDefault(line - 1) ?? "") is not { Length: Sections } cells)
                throw Fault(line, $"the woods are {Sections} rows of {Sections} numbers or dots");
            for (int x = 0; x < Sections; x++)
            {
                if (uint.TryParse(cells[x], out uint id))
                    Obstacles[new Point2(x, Sections - 1 - row)] = (id, line);
                else if (cells[x] != ".")
                    throw Fault(line, $"\"{cells[x]}\" is neither a number nor a dot");
            }
        }
    }
}
