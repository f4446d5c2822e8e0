namespace Orvo.Game;

/// <summary>A rule for the values of a column. The content check verifies it; the game does not.</summary>
[AttributeUsage(AttributeTargets.Property, AllowMultiple = true)]
public abstract class ColumnRule : Attribute
{
    /// <summary>
    /// Another column of the row, which limits the rule: it holds only for rows whose value there is <see cref="Is"/>, or one of
    /// several.
    /// </summary>
    public string? When { get; set; }

    public object? Is { get; set; }

    /// <summary>The values of the other column for which the rule holds.</summary>
    public IEnumerable<object> Values => Is is Array several ? several.Cast<object>() : Is is null ? [] : [Is];

    public bool HoldsFor(TableRow row, RowLayout layout) =>
        When is null || layout.Find(When)!.Get(row) is { } value && Values.Contains(value);
}

/// <summary>The column contains keys of texts, which the game formats with at most this number of arguments.</summary>
public sealed class TextKeyAttribute(int arguments = 0) : ColumnRule
{
    public int Arguments => arguments;
}

/// <summary>The column contains keys of the icon table.</summary>
public sealed class IconKeyAttribute : ColumnRule;

/// <summary>The column contains keys of the sound table.</summary>
public sealed class SoundKeyAttribute : ColumnRule;

/// <summary>
/// The column is an id that accounts, guilds, replays or devices store. Each row must write its own: a counted id would change
/// with the row's position, and with it what players own.
/// </summary>
public sealed class StoredIdAttribute : ColumnRule;

/// <summary>
/// The column contains ids of rows of another table, or of this one. 0 stands for none, but is a fault where
/// <see cref="ColumnRule.When"/> says that the row is about one of that table.
/// </summary>
public abstract class IdOfAttribute(Type rowClass) : ColumnRule
{
    public Type RowClass => rowClass;

    /// <summary>
    /// Whether the server sends what the column names by post. It can send only what a row of <see cref="PostItemData"/> brings.
    /// </summary>
    public bool IsPosted { get; set; }
}

/// <inheritdoc/>
public sealed class IdOfAttribute<TRow>() : IdOfAttribute(typeof(TRow)) where TRow : TableRow;

/// <summary>
/// The column contains names of a package's assets, without their extension. The package is a file name without folder and
/// extension, or the name of the column that contains it.
/// </summary>
public class AssetOfAttribute(string package) : ColumnRule
{
    public string Package => package;
}

/// <summary>The column contains names of effects.</summary>
public sealed class EffectNameAttribute() : AssetOfAttribute("effects");

/// <summary>The column contains dates in the form "yyyyMMddHHmmss".</summary>
public sealed class DateTextAttribute : ColumnRule;

/// <summary>The column contains words that the chat can search for.</summary>
public sealed class WordPatternAttribute : ColumnRule;

/// <summary>
/// The column is never empty: it is a text, an array with at least this number of elements, or an enumeration whose first value
/// stands for nothing.
/// </summary>
public sealed class FilledAttribute(int least = 1) : ColumnRule
{
    public int Least => least;
}

/// <summary>
/// The column contains amounts of the five resources, by <see cref="RESOURCE_TYPE"/>. Amounts that are not written are 0.
/// </summary>
public sealed class PerResourceAttribute : ColumnRule
{
    public const int Count = 5;
}

/// <summary>The column is an array with as many elements as that of another column.</summary>
public sealed class ParallelToAttribute(string column) : ColumnRule
{
    public string Column => column;
}

/// <summary>The column contains numbers within a range.</summary>
public sealed class BetweenAttribute(double least, double most = double.MaxValue) : ColumnRule
{
    public double Least => least;
    public double Most => most;
}
