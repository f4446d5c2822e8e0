using System.Globalization;
using static Orvo.Game.ARMS_LIMIT_TYPE;

namespace Orvo.Game;

/// <summary>A stage's restrictions on the deck: arms that are the only ones allowed, forbidden, or required.</summary>
public sealed class StageLimiter
{
    public enum CheckResult { NoProblem, NotMeetCondition, ContainDiableArms }

    /// <summary>One restriction, about groups of arms or about single ones.</summary>
    public abstract class LimitItem(ARMS_LIMIT_TYPE type)
    {
        public ARMS_LIMIT_TYPE limitType => type;

        /// <summary>The names of the arms or groups that the restriction lists, for the player.</summary>
        public abstract string valueString { get; }

        public abstract int valueLength { get; }

        bool Allows => type is ONLY_USE_ARMS_GROUP or ONLY_USE_ARMS_ID;
        bool Forbids => type is UNABLE_ARMS_GROUP or UNABLE_ARMS_ID;
        bool Demands => type is INCLUDE_ARMS_GROUP or INCLUDE_ARMS_ID;

        public bool CheckEnable(ArmsData arms) => Allows ? IsListed(arms) : !Forbids || !IsListed(arms);

        /// <summary>The part of a deck that is allowed; nothing if the deck lacks a required arm.</summary>
        public List<ArmsData> Filtering(List<ArmsData> deck) =>
            Allows || Forbids || Demands && CheckCondition(deck) ? deck.FindAll(CheckEnable) : [];

        public bool CheckCondition(List<ArmsData> deck) => Forbids
            ? !deck.Exists(IsListed)
            : !Allows && !Demands || Enumerable.Range(0, valueLength).All(i => deck.Exists(arms => IsValue(i, arms)));

        protected abstract bool IsValue(int index, ArmsData arms);

        bool IsListed(ArmsData arms) => Enumerable.Range(0, valueLength).Any(i => IsValue(i, arms));
    }

    public sealed class TypeLimitItem(ARMS_LIMIT_TYPE type, ARMS_TYPE[] armsTypes) : LimitItem(type)
    {
        public override string valueString => string.Join(", ", armsTypes.Select(group => LocalHelper.GetText(group.ToString())));
        public override int valueLength => armsTypes.Length;

        protected override bool IsValue(int index, ArmsData arms) => arms.armsType == armsTypes[index];
    }

    public sealed class IDLimitItem(ARMS_LIMIT_TYPE type, uint[] armsIds) : LimitItem(type)
    {
        public override string valueString => string.Join(", ", armsIds
            .Select(id => DataHelper.GetActorData(id, 1)).OfType<ArmsData>().Select(arms => LocalHelper.GetText(arms.nameKey)));

        public override int valueLength => armsIds.Length;

        protected override bool IsValue(int index, ArmsData arms) => arms.id == armsIds[index];
    }

    public StageLimiter(WorldmapData? stage)
    {
        if (stage is { armsLimitType1: not NONE })
            items.Add(CreateFilter(stage.armsLimitType1, stage.armsLimitValue1));
        if (stage is { armsLimitType2: not NONE })
            items.Add(CreateFilter(stage.armsLimitType2, stage.armsLimitValue2));
    }

    public List<LimitItem> items { get; } = [];

    public static bool IsTypeFilter(ARMS_LIMIT_TYPE type) =>
        type is ONLY_USE_ARMS_GROUP or UNABLE_ARMS_GROUP or INCLUDE_ARMS_GROUP;

    /// <summary>Creates a restriction from a comma-separated list of values.</summary>
    public static LimitItem CreateFilter(ARMS_LIMIT_TYPE type, string? values) => IsTypeFilter(type)
        ? new TypeLimitItem(type, ParseStateLimitArmsType(type, values))
        : new IDLimitItem(type, ParseStateLimitArmsID(type, values));

    public static ARMS_TYPE[] ParseStateLimitArmsType(ARMS_LIMIT_TYPE type, string? values) =>
        Array.ConvertAll((values ?? "").Split(','), Enum.Parse<ARMS_TYPE>);

    public static uint[] ParseStateLimitArmsID(ARMS_LIMIT_TYPE type, string? values) =>
        Array.ConvertAll((values ?? "").Split(','), id => uint.Parse(id, CultureInfo.InvariantCulture));

    /// <summary>Whether the restrictions allow an arm.</summary>
    public bool Check(ArmsData arms) => items.TrueForAll(item => item.CheckEnable(arms));

    public CheckResult Check(List<ArmsData> deck)
    {
        int left = items.Aggregate(deck, (arms, item) => item.Filtering(arms)).Count;
        return left == 0 ? CheckResult.NotMeetCondition
            : left < deck.Count ? CheckResult.ContainDiableArms
            : CheckResult.NoProblem;
    }
}
