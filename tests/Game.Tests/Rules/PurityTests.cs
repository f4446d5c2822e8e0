using System.Collections;
using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using System.Text.RegularExpressions;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>
/// Tests that the rules need no stage, because they also run in the game server, and that a battle gives the same result on every
/// machine and at every frame rate. Both are proven on the compiled code, through all calls.
/// </summary>
public partial class PurityTests
{
    const string Rules = "src/Game/Rules/";

    static readonly string[] simulation = [Rules, "src/Game/Actors/", "src/Game/Battle/", "src/Game/Map/"];

    static readonly CompiledCode code = new(typeof(Director).Assembly, typeof(Stage).Assembly, typeof(PurityTests).Assembly);

    [Fact]
    public void The_rules_need_no_stage()
    {
        var found = code.Find(code.In(Rules), IsOurs, NeedsStage);
        Assert.True(found.Count == 0, "A rule takes what it needs as arguments:\n" + string.Join('\n', found));
    }

    [Fact]
    public void What_a_battle_computes_is_the_same_on_every_machine()
    {
        var found = code.Find(code.In(simulation), Computes, Differs);
        Assert.True(found.Count == 0,
            "Use SimMath, the battle's generator and the step's time; or mark what only shows with [OnlyShows]:\n"
            + string.Join('\n', found));
    }

    [Theory]
    [InlineData(nameof(Samples.AsksTheDirector), true, false)]
    [InlineData(nameof(Samples.ReachesTheStage), true, true)]
    [InlineData(nameof(Samples.TakesASine), false, true)]
    [InlineData(nameof(Samples.BlendsInALambda), false, true)]
    [InlineData(nameof(Samples.DrawsInAnIterator), false, true)]
    [InlineData(nameof(Samples.DrawsThroughAHelper), false, true)]
    [InlineData(nameof(Samples.OnlyShowsASine), false, false)]
    [InlineData(nameof(Samples.IsSound), false, false)]
    public void Offenders_are_found(string name, bool needsStage, bool differs)
    {
        var root = code.In("tests/Game.Tests/Rules/").Where(method => method.Name == name).ToArray();
        Assert.Single(root);
        Assert.Equal(needsStage, code.Find(root, IsOurs, NeedsStage).Count > 0);
        Assert.Equal(differs, code.Find(root, Computes, Differs).Count > 0);
    }

    static class Samples
    {
        public static int AsksTheDirector() => Director.my!.level;

        public static DateTime ReachesTheStage() => NetTimer.NowDateTime();

        public static float TakesASine(float x) => MathF.Sin(x);

        public static Func<Vector3> BlendsInALambda(Vector3 a) => () => Vector3.Lerp(a, -a, 0.3f);

        public static IEnumerator DrawsInAnIterator()
        {
            yield return new RandomSource().Next();
        }

        public static Vector3 DrawsThroughAHelper() => Math.RandSphericalCap(10, 1);

        [OnlyShows] public static float OnlyShowsASine(float x) => TakesASine(x);

        public static float IsSound(Vector3 a) => SimMath.Sin(MathF.Sqrt((a * 2).X)) + new RandomSource(1).Unit();
    }

    static bool IsOurs(MethodBase method) => method.DeclaringType!.Assembly.GetName().Name!.StartsWith("Orvo");

    static bool NeedsStage(MethodBase called) =>
        called.DeclaringType == typeof(Director) || called.DeclaringType == typeof(Kernel)
        || called.DeclaringType == typeof(Stage);

    /// <summary>
    /// Whether a method is part of the simulation. All that a simulation calls is, except pages, sounds, effects and cameras,
    /// which only show.
    /// </summary>
    static bool Computes(MethodBase method) => IsOurs(method) && !OnlyShows(method) && code.PlaceOf(method) is var place
        && (place == "" || simulation.Any(place.StartsWith) || Helpers().IsMatch(place));

    [GeneratedRegex(@"^(tests/|src/Game/(Data/|Player/|Net/NetTimer|Toolkit/[^/]+$)|src/Runtime/(Mathematics|Navigation)/)")]
    private static partial Regex Helpers();

    static bool OnlyShows(MemberInfo? member) => member is not null
        && (member.IsDefined(typeof(OnlyShowsAttribute), false) || OnlyShows(member.DeclaringType)
            || OnlyShows(PropertyOf(member)));

    static PropertyInfo? PropertyOf(MemberInfo member) => member is MethodInfo { IsSpecialName: true }
        ? member.DeclaringType!.GetRuntimeProperties().FirstOrDefault(property => property.GetAccessors(true).Contains(member))
        : null;

    static bool Differs(MethodBase called) => DependsOnProcessor(called.DeclaringType!, called.Name)
        || IsUnseeded(called) || ReadsTheClock(called.DeclaringType!, called.Name);

    static bool DependsOnProcessor(Type type, string name) =>
        type == typeof(MathF) || type == typeof(System.Math) || type == typeof(float) || type == typeof(double)
            ? Inexact().IsMatch(name)
            : type == typeof(Vector2) || type == typeof(Vector3) || type == typeof(Vector4)
                ? !Plain().IsMatch(name) && !name.StartsWith("op_")
                : (type == typeof(Quaternion) || type == typeof(Matrix4x4) || type == typeof(Matrix3x2))
                    && !Plain().IsMatch(name);

    [GeneratedRegex("^(A?(Sin|Cos|Tan|sin|cos|tan)|Pow|Exp|Log|Cbrt|RootN|Hypot|Lerp|Fused)|Estimate$|Native$")]
    private static partial Regex Inexact();

    [GeneratedRegex(@"^(\.ctor|[gs]et_.*|op_(Ine|E)quality|Equals|GetHashCode|ToString|Abs|Min|Max|Clamp|Conjugate|Create)$")]
    private static partial Regex Plain();

    static bool IsUnseeded(MethodBase called) => called.DeclaringType == typeof(Random) || called.Name == nameof(Guid.NewGuid)
        || called.DeclaringType == typeof(RandomSource) && called.IsConstructor && called.GetParameters() is []
        || called.DeclaringType == typeof(GameContext) && called.IsGenericMethod
        && called.GetGenericArguments()[0] == typeof(RandomSource);

    static bool ReadsTheClock(Type type, string name) => type == typeof(Stopwatch)
        || type == typeof(Clock) && name is "get_Time" or "get_Delta" or "get_RealTime" or "get_RealDelta" or "get_Frame"
        || name is "get_UtcNow" or "get_TickCount" or "get_TickCount64"
        || (type == typeof(DateTime) || type == typeof(DateTimeOffset)) && name is "get_Now" or "get_Today";
}
