using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Runtime.CompilerServices;

namespace Orvo.Game.Tests;

/// <summary>The methods of some assemblies: the file in which each is written, and what it calls.</summary>
sealed class CompiledCode
{
    const BindingFlags Declared =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    static readonly Dictionary<short, OpCode> opCodes =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => code.Value);

    readonly Dictionary<MethodBase, string> places = [];

    public CompiledCode(params Assembly[] assemblies)
    {
        foreach (var assembly in assemblies)
        {
            using var file = MetadataReaderProvider.FromPortablePdbStream(
                File.OpenRead(Path.ChangeExtension(assembly.Location, "pdb")));
            var symbols = file.GetMetadataReader();
            foreach (var method in assembly.GetTypes().SelectMany(MethodsOf))
            {
                var info = symbols.GetMethodDebugInformation(MetadataTokens.MethodDefinitionHandle(method.MetadataToken));
                foreach (var point in info.GetSequencePoints().Where(point => !point.IsHidden).Take(1))
                {
                    string path = symbols.GetString(symbols.GetDocument(point.Document).Name).Replace('\\', '/');
                    int room = int.Max(path.LastIndexOf("/src/"), path.LastIndexOf("/tests/")) + 1;
                    places[method] = $"{path[room..]}:{point.StartLine}";
                }
            }
        }
    }

    /// <summary>
    /// The place where a method was written, such as "src/Game/Rules/ResHelper.cs:12"; empty for code that is not ours.
    /// </summary>
    public string PlaceOf(MethodBase method) => places.GetValueOrDefault(method, "");

    /// <summary>The methods that people wrote in some folders. Their lambdas and iterators are reached through them.</summary>
    public IEnumerable<MethodBase> In(params string[] folders) => places.Keys.Where(method =>
        folders.Any(PlaceOf(method).StartsWith) && !method.Name.Contains('<') && !method.DeclaringType!.FullName!.Contains('<'))
        .Concat(Iterators(folders));

    // An iterator has no lines of its own: they are those of its state machine.
    IEnumerable<MethodBase> Iterators(string[] folders) => places.Keys
        .Where(step => step.Name == "MoveNext" && step.DeclaringType!.IsNested && folders.Any(PlaceOf(step).StartsWith))
        .SelectMany(step => MethodsOf(step.DeclaringType!.DeclaringType!).Where(method =>
            !method.Name.Contains('<')
            && method.GetCustomAttribute<StateMachineAttribute>()?.StateMachineType == step.DeclaringType));

    /// <summary>
    /// Finds each way from one of the roots to a call that is refused, as a line that shows the place of each call.
    /// </summary>
    public List<string> Find(IEnumerable<MethodBase> roots, Func<MethodBase, bool> follows, Func<MethodBase, bool> refuses)
    {
        var found = new List<string>();
        var open = new Queue<(MethodBase Method, string Way)>(roots.Where(follows).Select(root => (root, Name(root))));
        var seen = open.Select(root => root.Method).ToHashSet();
        while (open.TryDequeue(out var next))
        {
            foreach (var called in CallsOf(next.Method).Distinct())
            {
                if (refuses(called))
                    found.Add($"{PlaceOf(next.Method)}: {next.Way} > {Name(called)}");
                else if (called.Module.ResolveMethod(called.MetadataToken) is { } written
                    && follows(written) && seen.Add(written))
                    open.Enqueue((written, $"{next.Way} > {Name(written)}"));
            }
        }
        return found;
    }

    static string Name(MethodBase method) => $"{method.DeclaringType!.Name}.{method.Name}";

    static IEnumerable<MethodBase> MethodsOf(Type type) => [.. type.GetMethods(Declared), .. type.GetConstructors(Declared)];

    static IEnumerable<MethodBase> CallsOf(MethodBase method)
    {
        var iterator = method.GetCustomAttribute<StateMachineAttribute>()?.StateMachineType;
        foreach (var step in iterator is null ? [] : MethodsOf(iterator))
            yield return step;
        byte[] code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        for (int at = 0; at < code.Length;)
        {
            var op = opCodes[code[at] == 0xFE ? (short)(0xFE00 | code[at + 1]) : code[at]];
            at += op.Size;
            if (op.OperandType == OperandType.InlineMethod)
            {
                var called = method.Module.ResolveMethod(
                    BitConverter.ToInt32(code, at), method.DeclaringType!.GetGenericArguments(),
                    method.IsGenericMethod ? method.GetGenericArguments() : null)!;
                if (!called.DeclaringType!.IsArray)
                    yield return called;
            }
            at += op.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, at),
                _ => 4,
            };
        }
    }
}
