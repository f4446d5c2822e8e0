using System.Reflection;
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>The method of a desk that serves a path.</summary>
sealed class Route(MethodInfo method)
{
    readonly MethodInvoker invoker = MethodInvoker.Create(method);

    public bool IsOpenToAll { get; } = method.DeclaringType == typeof(SignInDesk);
    public bool TakesAnyTime { get; } = Has<AnyTimeAttribute>(method);
    public bool IsRepeatable { get; } = Has<RepeatableAttribute>(method);

    /// <summary>A path is served by the method for its request class, or else for the nearest base of that.</summary>
    public static Dictionary<Endpoint, Route> FindAll()
    {
        var methods = typeof(Desk).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Desk)))
            .SelectMany(desk => desk.GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
            .ToDictionary(method => method.GetParameters().Single().ParameterType);
        Dictionary<Endpoint, Route> routes = [];
        foreach (var endpoint in Endpoint.All)
        {
            for (var type = endpoint.RequestType; type is not null && !routes.ContainsKey(endpoint); type = type.BaseType)
            {
                if (methods.TryGetValue(type, out var method))
                    routes[endpoint] = new Route(method);
            }
        }
        return routes;
    }

    /// <summary>Has a new desk serve the request. The result is an answer, or the bytes of a file.</summary>
    public object Serve(PacketReqWeb ask, Realm realm, Account? me, Admission admission)
    {
        var desk = (Desk)Activator.CreateInstance(method.DeclaringType!)!;
        desk.Open(realm, me, admission);
        return invoker.Invoke(desk, ask)!;
    }

    static bool Has<T>(MethodInfo method) => method.IsDefined(typeof(T)) || method.DeclaringType!.IsDefined(typeof(T));
}
