namespace Orvo.Game;

/// <summary>The chat channel.</summary>
public static partial class NNet
{
    /// <summary>The client's end of the chat channel.</summary>
    public sealed partial class ClientManager
    {
        /// <summary>Whether it has never been connected, or is no longer.</summary>
        public bool isClosed => true;

        public void Connect(string uri) { }

        public void Disconnect() { }
    }
}
