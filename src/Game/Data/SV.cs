using System.Reflection;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The client's tuning values for cameras, hints and delays. Each has the name of its entry in the <see cref="StaticTable"/>.
/// </summary>
public static partial class SV
{
    public const double inchToCm = 2.54;

    sealed class State : NumberedValues
    {
        public StaticTable? Table;
    }

    /// <summary>The table that was passed to <see cref="Initialize"/>.</summary>
    public static StaticTable? Table => GameContext.Of<State>().Table;

    static float PointsPerInch => Stage.Current.Parts.Get<Display>().PointsPerInch;

    /// <summary>How far a pointer must move to begin a drag, in screen points.</summary>
    public static int DragThreshold => (int)(DragThresholdCM * PointsPerInch / inchToCm);

    public static float ui3DScaleDelta => ui3DMaxScale - ui3DMinScale;

    public static float ui3DDistanceDelta => CameraMaxDistance - CameraMinDistance;

    /// <summary>The values that the table must have, with their types.</summary>
    public static PropertyInfo[] GetKeys() =>
    [
        .. typeof(SV).GetProperties()
            .Where(property => property.Name is not (nameof(Table) or nameof(DragThreshold)
                or nameof(ui3DScaleDelta) or nameof(ui3DDistanceDelta)))
            .OrderBy(property => property.MetadataToken),
    ];

    /// <summary>Loads all values from the table. Throws if one is missing; the values before it are then already set.</summary>
    public static void Initialize(StaticTable? table)
    {
        var state = GameContext.Of<State>();
        state.Table = table;
        if (table is null)
            throw new InvalidDataException("There is no table of client values.");
        var keys = GetKeys();
        Array.Resize(ref state.All, keys.Length);
        for (int i = 0; i < keys.Length; i++)
        {
            var entry = table.FindData(keys[i].Name)
                ?? throw new InvalidDataException($"The client value {keys[i].Name} is missing.");
            state.All[i] = Type.GetTypeCode(keys[i].PropertyType) switch
            {
                TypeCode.Int32 => (object)entry.AsInt,
                TypeCode.Int64 => entry.AsLong,
                TypeCode.Double => entry.AsDouble,
                _ => entry.AsFloat,
            };
        }
        FollowScreen();
    }

    /// <summary>
    /// Adapts the drag distance to the screen that the window is on, so that it is the same in centimetres everywhere.
    /// </summary>
    internal static void FollowScreen()
    {
        if (Table is not null)
            Stage.Current.Parts.Get<Pointers>().DragThreshold = DragThreshold;
    }

    static T Value<T>(int number) => GameContext.Of<State>().Get<T>(number);
}
