using System.Collections.Frozen;
using System.Collections.Immutable;
using System.Reflection;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A path of the game server with its request and answer classes. Any thread may use it, without a game context.
/// </summary>
public sealed class Endpoint
{
    /// <summary>All paths that the request classes of <see cref="Packet"/> name, each once.</summary>
    public static readonly ImmutableArray<Endpoint> All =
    [
        .. from feature in typeof(Packet).GetNestedTypes()
           from request in feature.GetNestedTypes()
           from path in request.GetCustomAttribute<RouteAttribute>()?.Paths ?? []
           select new Endpoint(path, request),
    ];

    static readonly FrozenDictionary<string, Endpoint> byPath = All.ToFrozenDictionary(endpoint => endpoint.Path);

    static readonly FrozenDictionary<Type, Endpoint> byRequest =
        All.DistinctBy(endpoint => endpoint.RequestType).ToFrozenDictionary(endpoint => endpoint.RequestType);

    static readonly FrozenDictionary<Type, JsonMember[]> answers =
        All.Select(endpoint => endpoint.AnswerType).OfType<Type>().Distinct().ToFrozenDictionary(type => type, JsonMember.Of);

    Endpoint(string path, Type request)
    {
        (Path, RequestType, Form) = (path, request, new FormCodec(request));
        for (var type = request; type is not null && AnswerType is null; type = type.BaseType)
            AnswerType = type.GenericTypeArguments.FirstOrDefault();
    }

    /// <summary>The path, such as "bd/build.orvo".</summary>
    public string Path { get; }

    public Type RequestType { get; }

    /// <summary>
    /// The class of the answer. Null for the downloads of replays, which are answered with the bytes of a file.
    /// </summary>
    public Type? AnswerType { get; }

    internal FormCodec Form { get; }

    public static Endpoint? Find(string path) => byPath.GetValueOrDefault(path);

    public static Endpoint Of(Type request) => byRequest[request];

    internal static JsonMember[] MembersOf(PacketAnsWeb answer) => answers.GetValueOrDefault(answer.GetType(), []);

    /// <summary>
    /// Reads a request from a form. Missing fields are 0 or empty, the last of a repeated single field counts, and a text that
    /// does not fit its field is a <see cref="FormatException"/>.
    /// </summary>
    public PacketReqWeb ReadRequest(FormFields form)
    {
        var request = (PacketReqWeb)Form.Read(form);
        request.url = Path;
        return request;
    }

    /// <summary>Creates a successful answer without content.</summary>
    public PacketAnsWeb NewAnswer(long now)
    {
        var answer = (PacketAnsWeb)Activator.CreateInstance(AnswerType ?? typeof(PacketAnsWeb))!;
        (answer.result, answer.now) = (RESULT_CODE.SUCCESS, now);
        return answer;
    }
}
