using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;

namespace Orvo.LocalWorld;

/// <summary>The time at which a connection was made or last heard. It is stored as a feature of the connection.</summary>
sealed class Activity
{
    public long At { get; private set; } = Stopwatch.GetTimestamp();

    public void Note() => At = Stopwatch.GetTimestamp();
}

/// <summary>
/// Accepts connections for Kestrel. Kestrel's own limit turns the newest away, so that idle connections could shut every player
/// out; here the one that has been silent longest makes room.
/// </summary>
sealed class Port(Socket listener) : IConnectionListenerFactory, IConnectionListener
{
    /// <summary>
    /// The most open connections, and the fewest that are kept when file handles run short: each connection takes one.
    /// </summary>
    const int MostConnections = 400, FewestConnections = 8;

    readonly Dictionary<ConnectionContext, Activity> connections = [];

    readonly SocketConnectionContextFactory contexts = new(
        new SocketConnectionFactoryOptions { IOQueueCount = 1, MaxReadBufferSize = Limits.Buffer }, NullLogger.Instance);

    public EndPoint EndPoint { get; } = listener.LocalEndPoint!;

    int Half => int.Max(FewestConnections, connections.Count / 2);

    public ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken cancellationToken) => new(this);

    public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken cancellationToken)
    {
        while (!listener.SafeHandle.IsClosed)
        {
            try
            {
                return Admit(await listener.AcceptAsync(cancellationToken));
            }
            catch (SocketException fault) when (fault.SocketErrorCode == SocketError.TooManyOpenSockets)
            {
                HangUpDownTo(Half);
                await Task.Delay(5, cancellationToken);
            }
            catch (Exception exception) when (exception is SocketException or ObjectDisposedException)
            {
                // The client has hung up at once, or the server is stopping.
            }
        }
        return null;
    }

    ConnectionContext Admit(Socket socket)
    {
        HangUpDownTo(FileHandles.AreScarce(socket) ? Half : MostConnections - 1);
        socket.NoDelay = true;
        var (connection, activity) = (contexts.Create(socket), new Activity());
        connection.Features.Set(activity);
        lock (connections)
            connections.Add(connection, activity);
        connection.ConnectionClosed.Register(() =>
        {
            lock (connections)
                connections.Remove(connection);
        });
        return connection;
    }

    void HangUpDownTo(int count)
    {
        lock (connections)
        {
            while (connections.Count > count)
            {
                var idlest = connections.MinBy(each => each.Value.At).Key;
                connections.Remove(idlest);
                idlest.Abort();
            }
        }
    }

    public ValueTask UnbindAsync(CancellationToken cancellationToken)
    {
        listener.Dispose();
        return default;
    }

    public ValueTask DisposeAsync()
    {
        contexts.Dispose();
        return default;
    }
}
