namespace Orvo.Game;

/// <summary>
/// The addresses of the publisher's services. Set before the game starts; the defaults are the ports of servers on this machine.
/// </summary>
public sealed class ServiceSettings
{
    /// <summary>Host and port of the service information. Without a scheme such as "https://", "http" is used.</summary>
    public string Information { get; set; } = "127.0.0.1:10030";

    public string NoticeBoard { get; set; } = "127.0.0.1:10025";

    /// <summary>The content server that is used if an answer names none.</summary>
    public string Content { get; set; } = "http://127.0.0.1:10080";

    /// <summary>The base address of the terms, the forum, the notices and all other pages.</summary>
    public string Pages { get; set; } = "http://127.0.0.1:10080/pages";

    public string HelpDesk { get; set; } = "127.0.0.1:10080/pages/help/";

    /// <summary>The base address of the support service's questions, news and replies.</summary>
    public string Support { get; set; } = "http://127.0.0.1:10080/support";

    /// <summary>The game's name at the help desk.</summary>
    public string HelpDeskGame { get; set; } = "orvo";

    /// <summary>The game's number among the publisher's services.</summary>
    public string ServiceNumber { get; set; } = "26";

    /// <summary>The timeout after which a silent server counts as no connection.</summary>
    public TimeSpan Silence { get; set; } = TimeSpan.FromSeconds(15);

    /// <summary>Sets all services to one address, such as "127.0.0.1:40001".</summary>
    public void FindAllAt(string endpoint)
    {
        string address = ServiceManager.Address(endpoint, "");
        Information = NoticeBoard = Content = address;
        Pages = address + "/pages";
        Support = address + "/support";
        HelpDesk = Pages + "/help/";
        GameContext.Of<AddressOpener>().StorePage = Pages + "/store";
    }
}
