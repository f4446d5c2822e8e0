namespace Orvo.Game;

/// <summary>The chat channel.</summary>
public static partial class NNet
{
    /// <summary>The client's end of the chat channel.</summary>
    public sealed partial class ClientManager
    {
        public void Disconnect() { }
    }
}
