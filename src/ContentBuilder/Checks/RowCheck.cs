/*
 * Run pairs each row with the rules of its own layout, skips the rules that do not apply to it,
 * and reports what FaultOf says about the rest. FaultOf judges a value as a whole by its count, or
 * hands its elements one by one to FaultOfOne, which returns the end of a sentence that begins
 * with the column's name. The sets of icons, sounds and parcels are filled at construction, so the
 * tables must have been read by then; the ids of a row class are gathered when a rule first needs
 * them.
 */
using System.Collections;
using System.Globalization;
using Orvo.Game;

namespace Orvo.ContentBuilder;

/// <summary>Checks the values of all tables against the rules that their columns declare.</summary>
public sealed class RowCheck(TableSet tables, TextSet texts, Contents contents, Faults faults)
{
    /// <summary>
    /// The keys of the rows by their class, filled by IdsOf.
    /// </summary>
    readonly Dictionary<Type, HashSet<uint>> ids = [];
    readonly HashSet<string> icons = [.. Keys<IconData>(tables, row => row.IconName)];
    readonly HashSet<string> sounds = [.. Keys<SoundData>(tables, row => row.id)];
    /// <summary>
    /// The class belongs to the key, because the same number can be an id in several tables.
    /// </summary>
    readonly HashSet<(Type RowClass, uint Id)> parcels = [.. Parcels(tables)];

    static IEnumerable<string> Keys<T>(TableSet tables, Func<T, string> key) where T : TableRow =>
        tables.RowsOf(typeof(T)).Select(made => key((T)made.Row));

    /// <summary>What the post can bring, apart from the chests that come only with a level of the lighthouse.</summary>
    static IEnumerable<(Type RowClass, uint Id)> Parcels(TableSet tables)
    {
        // The rules on itemId tell which class of row an id names, each under its own condition.
        var layout = tables.Collection<PostItemDataCollection>().Layouts[0];
        var rules = layout.Find(nameof(PostItemData.itemId))!.Rules.OfType<IdOfAttribute>().ToList();
        // A rule that holds for a post item gives one pair of its class and the item's id; a row
        // for which none holds adds nothing.
        return
            from made in tables.RowsOf(typeof(PostItemData))
            let parcel = (PostItemData)made.Row
            where parcel.itemType != POST_ITEM_TYPE.SYSTEMRANDOM_BOX
            from rule in rules
            where rule.HoldsFor(parcel, layout)
            select (rule.RowClass, parcel.itemId);
    }

    public void Run()
    {
        foreach (var table in tables.Tables)
        {
            // Rules are gathered once per table, not per row. They are keyed by the exact class of
            // the row, since one table can have several layouts.
            var rules = table.Collection.Layouts.ToDictionary(
                layout => layout.RowClass,
                layout => (Layout: layout,
                    Rules: layout.Columns.SelectMany(column => column.Rules.Select(rule => (column, rule))).ToArray()));
            foreach (var made in table.Rows)
            {
                var (layout, all) = rules[made.Row.GetType()];
                foreach (var (column, rule) in all)
                {
                    // The test for unreadable values comes first, so that one bad cell does not
                    // bring further faults from the rules that depend on it.
                    if (FollowsFromFault(made, column, rule) || !rule.HoldsFor(made.Row, layout)
                        || FaultOf(rule, column.Get(made.Row), name => layout.Find(name)?.Get(made.Row)) is not { } fault)
                        continue;
                    // A fault in a shared cell is reported at that cell, without a row's name.
                    // Rules with a condition, and those that compare two columns, depend on the
                    // rest of the row, so their faults name the row even if the cell is shared.
                    if (rule is { When: null } and not ParallelToAttribute && made.SharedCell(column.Name) is { } shared)
                        faults.Add(made.File, shared.Line, $"{column.Name} {fault}");
                    else
                        faults.Add(made.File, made.LineOf(column.Name), $"{made.Source.Name}: {column.Name} {fault}");
                }
            }
        }
    }

    /// <summary>Whether a rule is about a value that could not be read, in its own column or in one that it goes by.</summary>
    static bool FollowsFromFault(MadeRow made, Column column, ColumnRule rule) =>
        made.Faulty.Count > 0
        && new[] { column.Name, rule.When, (rule as ParallelToAttribute)?.Column }.Any(name => made.Faulty.Contains(name ?? ""));

    /// <summary>Describes what is wrong with a value; null if it is right.</summary>
    /// <param name="rule">The rule for the value.</param>
    /// <param name="value">The value; an array has one rule for each of its elements.</param>
    /// <param name="other">Gives another column of the same row by its name.</param>
    public string? FaultOf(ColumnRule rule, object? value, Func<string, object?> other)
    {
        // These two kinds of rule look at the count of the whole value. With Least 3, two values
        // give "needs 3 values". The last case stops those that pass from going on to the loop
        // over elements.
        switch (rule)
        {
            case FilledAttribute filled when Count(value) < filled.Least:
                return filled.Least == 1 ? "is empty" : $"needs {filled.Least} values";
            case ParallelToAttribute parallel when Count(value) != Count(other(parallel.Column)):
                return $"has {Count(value)} values, but {parallel.Column} has {Count(other(parallel.Column))}";
            case FilledAttribute or ParallelToAttribute:
                return null;
        }
        // A string is also a sequence of characters, so it is kept whole here, and a single value
        // is wrapped to go through the same loop. Null elements pass, and only the first fault is
        // returned.
        foreach (object? one in value is IEnumerable and not string ? (IEnumerable)value : new[] { value })
        {
            if (one is not null && FaultOfOne(rule, one, other) is { } fault)
                return fault;
        }
        return null;
    }

    /// <summary>
    /// The arms are tried from the top, which matters for ids. Zero is a fault only if the rule has
    /// a condition; otherwise it means no row. Another id must first exist in its table, and only
    /// then is it looked up among the parcels. Both limits of a range are allowed: with Least 1 and
    /// no upper limit, 1 passes and 0 "must be at least 1".
    /// </summary>
    string? FaultOfOne(ColumnRule rule, object value, Func<string, object?> other) => rule switch
    {
        TextKeyAttribute key => texts.FaultOf((string)value, key.Arguments),
        IconKeyAttribute when !icons.Contains((string)value) => $"is \"{value}\", which is no key of the icon table",
        SoundKeyAttribute when !sounds.Contains((string)value) => $"is \"{value}\", which is no key of the sound table",
        DateTextAttribute when !IsDate((string)value) => $"is \"{value}\", which is no date as 20261231235959",
        WordPatternAttribute when ProhibitedWordFilter.Compile((string)value) is null => $"is \"{value}\", which is no pattern",
        BetweenAttribute range when Convert.ToDouble(value) is var number && (number < range.Least || number > range.Most) =>
            $"is {value}, but must " + (range.Most == double.MaxValue
                ? $"be at least {range.Least}"
                : $"lie between {range.Least} and {range.Most}"),
        IdOfAttribute { When: not null } of when Convert.ToUInt32(value) == 0 =>
            $"is missing: it names a row of {of.RowClass.Name}",
        IdOfAttribute of when Convert.ToUInt32(value) is var id and not 0 && !IdsOf(of.RowClass).Contains(id) =>
            tables.NameOf(of.RowClass, id) is { } name
                ? $"is {name}, which is no {of.RowClass.Name}"
                : $"is {id}, but no {of.RowClass.Name} has this id",
        IdOfAttribute { IsPosted: true } of
            when Convert.ToUInt32(value) is var id and not 0 && !parcels.Contains((of.RowClass, id)) =>
            $"is {id}, which the server may send by post, but no {nameof(PostItemData)} brings it",
        AssetOfAttribute asset => FaultOfAsset((string)value, other(asset.Package) as string ?? asset.Package),
        _ => null,
    };

    /// <summary>
    /// The package is either written in the rule or taken from the row: if the rule's word is the
    /// name of a column that holds text, that text is the package.
    /// </summary>
    string? FaultOfAsset(string name, string package) =>
        contents.Has(package, name) ? null : $"is \"{name}\", which the package {package.ToLowerInvariant()} does not hold";

    /// <summary>
    /// Gives the keys of all rows of a class, kept after the first call because many rows ask for
    /// the same one.
    /// </summary>
    HashSet<uint> IdsOf(Type rowClass)
    {
        if (ids.TryGetValue(rowClass, out var known))
            return known;
        // The key column belongs to the collection, so the one with a layout for this class is
        // sought first. First throws if there is none.
        var collection = tables.Collections.First(candidate => candidate.FindLayout(rowClass.Name) != null);
        return ids[rowClass] = [.. tables.RowsOf(rowClass).Select(made => Convert.ToUInt32(collection.KeyColumn.Get(made.Row)))];
    }

    /// <summary>
    /// Gives the size that the rules on counts compare. Null, an empty text and an enum's zero
    /// value count as 0, so they are "empty" where one value is needed. A plain number counts as 1
    /// even when it is 0.
    /// </summary>
    static int Count(object? value) =>
        value switch
        {
            null => 0,
            string text => text.Length,
            ICollection many => many.Count,
            Enum kind => int.Sign(Convert.ToInt32(kind)),
            _ => 1,
        };

    /// <summary>
    /// Needs exactly fourteen digits that form a real date and time: 20260230000000 fails, because
    /// February has no 30th.
    /// </summary>
    public static bool IsDate(string text) =>
        DateTime.TryParseExact(text, "yyyyMMddHHmmss", CultureInfo.InvariantCulture, DateTimeStyles.None, out _);
}
