using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Orvo.Runtime;

/// <summary>The kinds of network connection.</summary>
public enum NetworkKind { None, Carrier, Local }

/// <summary>Information about this machine's network.</summary>
public sealed class Network
{
    NetworkKind? given;

    /// <summary>
    /// The kind of connection; it can be set for trials. A machine without any network still counts as connected, since a server
    /// on the machine itself can be reached.
    /// </summary>
    public NetworkKind Kind
    {
        get => given ?? (Connections().ToList() is { Count: > 0 } all && all.TrueForAll(IsCarrier)
            ? NetworkKind.Carrier
            : NetworkKind.Local);
        set => given = value;
    }

    /// <summary>The least number of seconds that every new request takes. It can be set to try out a slow connection.</summary>
    public float Lag { get; set; }

    /// <summary>This machine's first address in its network, such as "192.168.0.7"; empty without one.</summary>
    public string OwnAddress => Connections()
        .SelectMany(at => at.GetIPProperties().UnicastAddresses)
        .FirstOrDefault(at => at.Address.AddressFamily == AddressFamily.InterNetwork)?.Address.ToString() ?? "";

    static IEnumerable<NetworkInterface> Connections() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(at => at.OperationalStatus == OperationalStatus.Up && at.NetworkInterfaceType != NetworkInterfaceType.Loopback);

    static bool IsCarrier(NetworkInterface at) =>
        at.NetworkInterfaceType is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2 || at.Name.StartsWith("wwan");
}

/// <summary>Resolves a host name and, if wanted, pings the host.</summary>
public sealed class HostCheck : IOperation
{
    public HostCheck(string host, bool ping = false)
    {
        var work = Task.Run(async () =>
        {
            var address = (await Dns.GetHostAddressesAsync(host, AddressFamily.InterNetwork)).FirstOrDefault();
            if (!ping || address is null)
                return (address, -1L);
            using var echo = new Ping();
            var reply = await echo.SendPingAsync(address);
            return (address, reply.Status == IPStatus.Success ? reply.RoundtripTime : -1);
        });
        Stage.Current.Parts.Get<OutsideWork>().Await(work, () =>
        {
            IsDone = true;
            if (work.IsCompletedSuccessfully)
                (Address, Milliseconds) = (work.Result.address?.ToString(), (int)work.Result.Item2);
        });
    }

    public bool IsDone { get; private set; }

    /// <summary>The host's first address, such as "10.0.0.1"; null if the name is unknown.</summary>
    public string? Address { get; private set; }

    /// <summary>The duration of the ping in milliseconds; -1 without an answer.</summary>
    public int Milliseconds { get; private set; } = -1;
}
