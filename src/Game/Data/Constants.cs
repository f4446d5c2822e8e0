namespace Orvo.Game;

/// <summary>The rules of the game in numbers. In their file, constants are identified only by their order.</summary>
public static partial class Constants
{
    public const string fileName = "DT_Consts";

    sealed class State : NumberedValues
    {
        public bool IsLoaded;
    }

    public static bool isLoaded => GameContext.Of<State>().IsLoaded;

    /// <summary>All constants, in the order of the file.</summary>
    public static Cell[] GetCells() =>
    [
        .. typeof(Constants).GetProperties()
            .Where(property => char.IsUpper(property.Name[0]))
            .OrderBy(property => property.MetadataToken)
            .Select(property => new Cell(property.Name, property.PropertyType, typeof(Constants))),
    ];

    /// <summary>
    /// Loads the values of a file and returns its header. The bytes are deciphered in place. A damaged file changes nothing.
    /// </summary>
    public static string? Load(byte[]? datas)
    {
        if (datas is null)
            return null;
        EncryptRoll.Decode(datas, datas.Length, DTJK._EncryptionKey);
        var br = new CellReader(fileName, datas);
        string header = br.Text() ?? "";
        var state = GameContext.Of<State>();
        var cells = GetCells();
        object?[] values = [.. state.All];
        Array.Resize(ref values, cells.Length);
        for (int repeats = br.Int(); repeats > 0; repeats--)
        {
            for (int i = 0; i < cells.Length; i++)
            {
                values[i] = cells[i].IsArray
                    ? cells[i].ReadArray(br) ?? throw br.Damaged($"{cells[i].Name} has less than nothing")
                    : cells[i].ReadOne(br);
            }
        }
        state.All = values;
        state.IsLoaded = true;
        return header;
    }

    /// <summary>Creates a file that gives constants these values, by name. All others are 0 or empty.</summary>
    public static byte[] Save(string header, IReadOnlyDictionary<string, object?> values)
    {
        var writer = new CellWriter();
        writer.Text(header);
        writer.Int(1);
        foreach (var cell in GetCells())
            cell.Write(values.GetValueOrDefault(cell.Name), writer);
        return writer.ToTable();
    }

    static T Value<T>(int number) => GameContext.Of<State>().Get<T>(number);
}
