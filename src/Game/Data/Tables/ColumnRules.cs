namespace Orvo.Game;

/// <summary>What the values of a column must be, or what they name. The content check proves it; the game does not ask.</summary>
[AttributeUsage(AttributeTargets.Property, AllowMultiple = true)]
public abstract class ColumnRule : Attribute
{
    /// <summary>
    /// The column on which the rule hangs: it holds only for rows that have <see cref="Is"/>, or one of several, there.
    /// </summary>
    public string? When { get; set; }

    public object? Is { get; set; }

    public bool HoldsFor(TableRow row, RowLayout layout)
    {
        if (When is null)
            return true;
        object? value = layout.Find(When)!.Get(row);
        return Is is Array several ? Array.IndexOf(several, value) >= 0 : Equals(value, Is);
    }
}

/// <summary>Keys of texts, which the game formats with so many arguments at the most.</summary>
public sealed class TextKeyAttribute(int arguments = 0) : ColumnRule
{
    public int Arguments => arguments;
}

/// <summary>Keys of the icon table.</summary>
public sealed class IconKeyAttribute : ColumnRule;

/// <summary>Keys of the sound table.</summary>
public sealed class SoundKeyAttribute : ColumnRule;

/// <summary>
/// An id that accounts, guilds, replays or devices keep. Each row must write its own: one that is counted changes with the row's
/// place, and with it what players own.
/// </summary>
public sealed class StoredIdAttribute : ColumnRule;

/// <summary>Ids of rows of another table, or of this one; 0 is none.</summary>
public abstract class IdOfAttribute(Type rowClass) : ColumnRule
{
    public Type RowClass => rowClass;
}

/// <inheritdoc/>
public sealed class IdOfAttribute<TRow>() : IdOfAttribute(typeof(TRow)) where TRow : TableRow;

/// <summary>
/// Names of assets of a package, without their extension. The package is a file name without folder and extension, or the
/// name of the column that holds it.
/// </summary>
public class AssetOfAttribute(string package) : ColumnRule
{
    public string Package => package;
}

/// <summary>Names of effects.</summary>
public sealed class EffectNameAttribute() : AssetOfAttribute("effects");

/// <summary>Dates as "yyyyMMddHHmmss".</summary>
public sealed class DateTextAttribute : ColumnRule;

/// <summary>Words that the chat can look for.</summary>
public sealed class WordPatternAttribute : ColumnRule;

/// <summary>Never empty: a text, or an array of at least so many elements.</summary>
public sealed class FilledAttribute(int least = 1) : ColumnRule
{
    public int Least => least;
}

/// <summary>Amounts of the five resources, by <see cref="RESOURCE_TYPE"/>. Those that are not written are 0.</summary>
public sealed class PerResourceAttribute : ColumnRule
{
    public const int Count = 5;
}

/// <summary>An array with as many elements as that of the column named.</summary>
public sealed class ParallelToAttribute(string column) : ColumnRule
{
    public string Column => column;
}

/// <summary>Numbers from the least to the most.</summary>
public sealed class BetweenAttribute(double least, double most = double.MaxValue) : ColumnRule
{
    public double Least => least;
    public double Most => most;
}
