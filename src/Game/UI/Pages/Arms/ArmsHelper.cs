namespace Orvo.Game;

/// <summary>Lists the statistics that pages show for an arm. They depend on the kind of its aircraft.</summary>
public static class ArmsHelper
{
    /// <summary>One statistic at two levels.</summary>
    /// <param name="valueType">Int32 for a value that is shown without a fraction, else Single.</param>
    /// <param name="title">The key of the statistic's text and icon.</param>
    /// <param name="value">The value at the lower level.</param>
    /// <param name="next">The value at the higher level.</param>
    public readonly record struct StateValue(TypeCode valueType, string title, float value, float next)
    {
        public bool isWhole => valueType == TypeCode.Int32;

        public bool changes => MathF.Abs(next - value) > 0.0001f;

        /// <summary>Rounds a number to the precision in which this statistic is shown.</summary>
        public float Cut(float number) => isWhole ? MathF.Truncate(number) : number;
    }

    /// <summary>The statistics of one level.</summary>
    public static List<StateValue> GetInfoStates(AircraftData? data) => data is null ? [] : Describe(data, data, withUse: true);

    /// <summary>The statistics of a level and of the next one.</summary>
    public static List<StateValue> GetUpgradeStates(AircraftData cur, AircraftData nxt) =>
        Describe(cur, nxt, withUse: cur.aircraftType == AIRCRAFT_TYPE.SCANNER);

    static List<StateValue> Describe(AircraftData cur, AircraftData nxt, bool withUse)
    {
        var craft = new Lines<AircraftData>([], cur, nxt);
        if (cur.aircraftType is AIRCRAFT_TYPE.UNKNOWN or AIRCRAFT_TYPE.MINER or AIRCRAFT_TYPE.MULTI_WARHEAD)
            return [];
        if (withUse)
            Use(craft);
        switch (cur.aircraftType)
        {
            case AIRCRAFT_TYPE.MISSILE:
                Missile(craft);
                break;
            case AIRCRAFT_TYPE.BOMBER:
                craft.Add("STATE_HP", a => a.hp).Add("STATE_MOVINGSPEED", a => a.entrySpeed)
                    .Add("STATE_DROPCOUNT", a => a.airdropCount).Add("STATE_BOMBLET_ATTACK", a => a.airdropDamage)
                    .Add("STATE_ATTACKDISTANCE", StrikeLength);
                break;
            case AIRCRAFT_TYPE.DROPSHIP:
                if (cur.airdropCount > 0 && TroopsOf(craft) is { } troops)
                    Troops(troops);
                Barge(craft);
                break;
            default:
                Others(craft);
                break;
        }
        return craft.All;
    }

    /// <summary>The statistics that a new level has changed, without minor details.</summary>
    public static List<StateValue> GetGainedStates(AircraftData pre, AircraftData cur)
    {
        var craft = Use(new Lines<AircraftData>([], pre, cur));
        switch (cur.aircraftType)
        {
            case AIRCRAFT_TYPE.MISSILE:
                Strike(craft).Add("STATE_MISSILECOUNT", a => a.ammoPerShot).Add("STATE_DAMAGERANGE", a => a.damageRadius);
                break;
            case AIRCRAFT_TYPE.BOMBER:
                Strike(craft).Add("STATE_DROPCOUNT", a => a.airdropCount).Add("STATE_ATTACKDISTANCE", StrikeLength);
                break;
            case AIRCRAFT_TYPE.DROPSHIP:
                TroopsOf(craft)?.Then(HitPoints).Add("STATE_ATTACK", u => (int)u.damage).Then(Reach).Then(Squad);
                Barge(craft);
                break;
            case AIRCRAFT_TYPE.ATTACKER or AIRCRAFT_TYPE.RECON or AIRCRAFT_TYPE.CRUISE or AIRCRAFT_TYPE.SCANNER:
                Others(craft);
                break;
            default:
                return [];
        }
        return craft.All.FindAll(static line => line.changes);
    }

    static Lines<AircraftData> Use(Lines<AircraftData> craft) =>
        craft.Add("STATE_BP", a => a.requiredBP).Add("STATE_COOLTIME", a => a.useCoolTime);

    static Lines<AircraftData> Strike(Lines<AircraftData> craft) =>
        craft.Add("STATE_HP", a => a.hp).Add("STATE_ATTACK", a => a.damage).Add("STATE_MOVINGSPEED", a => a.entrySpeed);

    static float StrikeLength(AircraftData bomber) => bomber.airdropFireDistance * (bomber.airdropCount - 1);

    static void Missile(Lines<AircraftData> craft)
    {
        craft.Add("STATE_HP", a => a.hp);
        if (craft.From.damage != 0)
            craft.Add("STATE_ATTACK", a => a.damage).Add("STATE_DAMAGERANGE", a => a.damageRadius);
        craft.Add("STATE_MISSILECOUNT", a => a.ammoPerShot).Add("STATE_MOVINGSPEED", a => a.entrySpeed);
        if (craft.From.airdropCount > 0 && DataHelper.GetActorData(craft.From.airdropId, 1) is AmmoData bomblet)
        {
            craft.Add("STATE_BOMBLET_COUNT", a => a.airdropCount).Add("STATE_BOMBLET_ATTACK", a => a.airdropDamage)
                .Add("STATE_BOMBLET_DAMAGERANGE", _ => bomblet.damageRadius);
        }
    }

    /// <summary>The row of the troops that a dropship carries, which have its level.</summary>
    static Lines<UnitData>? TroopsOf(Lines<AircraftData> craft) =>
        DataHelper.GetActorData(craft.From.airdropId, craft.From.lv) is UnitData from
        && DataHelper.GetActorData(craft.To.airdropId, craft.To.lv) is UnitData to
            ? new(craft.All, from, to)
            : null;

    static void Troops(Lines<UnitData> troops)
    {
        bool isSuicider = troops.From.unitType == UNIT_TYPE.SUICIDER;
        troops.Then(HitPoints).Add(isSuicider ? "STATE_SUICIDE_ATTACK" : "STATE_ATTACK", u => u.damage).Then(Reach);
        if (!isSuicider)
            Squad(troops);
    }

    /// <summary>Every hit takes one hit point of a suicider, however hard it is, so his are a number of hits.</summary>
    static void HitPoints(Lines<UnitData> troops) =>
        troops.Add(troops.From.unitType == UNIT_TYPE.SUICIDER ? "STATE_HITS" : "STATE_HP", u => u.hp);

    static void Reach(Lines<UnitData> troops) =>
        troops.Add("STATE_MOVINGSPEED", u => u.movementSpeed).Add("STATE_ATTACKRANGE", u => u.attackRange);

    static void Squad(Lines<UnitData> troops) =>
        troops.Add("STATE_ATTACKSPEED", u => u.chargeTime).Add("STATE_TROOPSCOUNT", u => u.sendTroopsNumber);

    static void Barge(Lines<AircraftData> craft) =>
        craft.Add("STATE_HEALTHAIR", a => a.hp).Add("STATE_MOVINGSPEEDAIR", a => a.entrySpeed);

    static void Others(Lines<AircraftData> craft) => _ = craft.From.aircraftType switch
    {
        AIRCRAFT_TYPE.ATTACKER or AIRCRAFT_TYPE.STEALTH => craft.Add("STATE_HP", a => a.hp).Add("STATE_ATTACK", a => a.damage)
            .Add("STATE_MOVINGSPEED", a => a.moveSpeed).Add("STATE_ATTACKRANGE", a => a.damageRadius)
            .Add("STATE_ATTACKSPEED", a => a.chargeTime).Add("STATE_UNITCOUNT", a => a.ammoPerShot),
        AIRCRAFT_TYPE.RECON => craft.Add("STATE_HP", a => a.hp).Add("STATE_DETECTRANGE", a => a.detectRadius)
            .Add("STATE_MOVINGSPEED", a => a.entrySpeed),
        AIRCRAFT_TYPE.CRUISE => craft.Add("STATE_ATTACK", a => a.damage).Add("STATE_MOVINGSPEED", a => a.entrySpeed)
            .Add("STATE_DAMAGERANGE", a => a.damageRadius),
        _ => craft.Add("STATE_DETECTRANGE", a => a.detectRadiusByTic?.LastOrDefault() ?? 0)
            .Add("STATE_LIFE_TIME", a => a.lifeTime),
    };

    /// <summary>Collects statistics from the rows of two levels. An integer column is shown without a fraction.</summary>
    sealed record Lines<T>(List<StateValue> All, T From, T To)
    {
        public Lines<T> Add(string title, Func<T, int> column) => Add(new(TypeCode.Int32, title, column(From), column(To)));

        public Lines<T> Add(string title, Func<T, float> column) => Add(new(TypeCode.Single, title, column(From), column(To)));

        public Lines<T> Then(Action<Lines<T>> more)
        {
            more(this);
            return this;
        }

        Lines<T> Add(StateValue line)
        {
            All.Add(line);
            return this;
        }
    }
}
