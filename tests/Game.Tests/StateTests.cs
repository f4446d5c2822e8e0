using System.Collections.Frozen;
using System.Collections.Immutable;
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.RegularExpressions;

namespace Orvo.Game.Tests;

/// <summary>
/// Tests that no static field of the game's classes can change. Several games run in one program: that of the player, those of
/// tests, that of the local world. So the state of each lives in its context.
/// </summary>
public class StateTests
{
    /// <summary>Types whose objects never change once they are made.</summary>
    static readonly HashSet<Type> constant =
    [
        typeof(string), typeof(object), typeof(decimal), typeof(DateTime), typeof(TimeSpan), typeof(Type), typeof(Regex),
        typeof(CultureInfo), typeof(TextInfo), typeof(CompareInfo), typeof(Encoding), typeof(StringComparer),
    ];

    static readonly Type[] constantGenerics =
    [
        typeof(ImmutableArray<>), typeof(ImmutableDictionary<,>), typeof(FrozenDictionary<,>), typeof(FrozenSet<>),
        typeof(System.Buffers.SearchValues<>), typeof(IReadOnlyList<>), typeof(IReadOnlyDictionary<,>), typeof(IReadOnlySet<>),
    ];

    [Fact]
    public void The_game_has_no_static_field_that_can_change()
    {
        var offenders = typeof(GameContext).Assembly.GetTypes()
            .Where(type => !type.IsDefined(typeof(CompilerGeneratedAttribute)) && !type.Name.Contains('<'))
            .SelectMany(type => type.GetFields(
                BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            .Where(field => field.DeclaringType != typeof(GameContext) && CanChange(field))
            .Select(field => $"{field.DeclaringType!.FullName}.{field.Name}: put it into GameContext.Of<T>(), or make "
                + "it read-only, with a type that cannot change, such as FrozenDictionary");
        Assert.True(!offenders.Any(), string.Join('\n', offenders));
    }

    static bool CanChange(FieldInfo field) => !field.IsLiteral && (!field.IsInitOnly || !IsConstant(field.FieldType, []));

    static bool IsConstant(Type type, HashSet<Type> above)
    {
        if (type.IsPrimitive || type.IsEnum || type.IsAssignableTo(typeof(Delegate)))
            return true;
        if (constant.Contains(type) || !above.Add(type))
            return true;
        if (type.IsGenericType && constantGenerics.Contains(type.GetGenericTypeDefinition()))
            return type.GetGenericArguments().All(argument => IsConstant(argument, above));
        if (type.IsArray) // tables of constants are arrays, and nobody writes into them
            return IsConstant(type.GetElementType()!, above);
        if (type.IsValueType && type.Namespace!.StartsWith("System"))
            return true;
        // A struct changes only as a whole, which the field forbids.
        var fields = type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
        return !type.IsInterface && type.Assembly != typeof(object).Assembly
            && fields.All(field => (type.IsValueType || field.IsInitOnly) && IsConstant(field.FieldType, above));
    }
}
