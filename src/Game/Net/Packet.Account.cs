namespace Orvo.Game;

/// <summary>What every answer of the game server begins with.</summary>
public abstract class PacketAnsWeb
{
    public RESULT_CODE result;

    /// <summary>The server's second.</summary>
    public long now;
}

public static partial class Packet
{
    /// <summary>The requests about accounts, and their answers.</summary>
    public static class Account
    {
        /// <summary>Of every request that signs in or links a platform.</summary>
        public sealed class AnsLogin : PacketAnsWeb
        {
            /// <summary>All ways in which this account can sign in.</summary>
            public PLATFORM_TYPE[] platforms = [];

            /// <summary>When a ban ends.</summary>
            public long s_endtime;
        }

        public sealed class AnsRegist : PacketAnsWeb
        {
            /// <summary>The new account's.</summary>
            public string id = "";
        }

        /// <summary>All that the server knows of the player.</summary>
        public sealed class AnsUserInfo : PacketAnsWeb
        {
            public STATUS status;
        }
    }
}
