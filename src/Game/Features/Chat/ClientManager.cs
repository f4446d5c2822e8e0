using Orvo.Runtime;

namespace Orvo.Game;

public static partial class NNet
{
    /// <summary>
    /// The client's end of the chat channel. What it receives goes into the two chat stores; the player's own lines get there
    /// only when the server sends them back.
    /// </summary>
    public sealed class ClientManager
    {
        public const string EVENT_JOIN_CHATROOM = "join";
        public const string EVENT_GUILD_JOIN = "join_guild";
        public const string EVENT_GENERAL_MESSAGE = "message";
        public const string EVENT_GUILD_MESSAGE = "guild_message";
        public const string EVENT_GUILD_MESSAGE_HISTORY = "guild_message_history";
        public const string EVENT_GUILD_CHANGE_NICKNAME = "change_username";
        public const string EVENT_GUILD_LEAVE = "leave_guild";

        /// <summary>
        /// The timeout of a callback that waits for its event, in seconds, so that a silent chat cannot block leaving a guild.
        /// </summary>
        const float SentPatience = 3;

        const int LastOfHistory = 99;

        readonly List<SentCallback> mSentCallbacks = [];
        EventSocket? mSocketManager;

        /// <summary>The guild whose lines the guild store holds; 0 for none.</summary>
        long mGuildUID;

        sealed record SentCallback(string eventName, Action callback, double deadline);

        /// <summary>Collects a line for every event on the channel, for the developers' console. The log is for faults.</summary>
        public sealed class Trace
        {
            public Action<string>? Added;
        }

        static Action<string>? logger => GameContext.Of<Trace>().Added;

        public bool hasSocketManager => mSocketManager is not null;
        public SocketState socketState => mSocketManager?.State ?? SocketState.Closed;
        public bool isClosed => socketState == SocketState.Closed;

        /// <summary>Whether the channel is open for sending.</summary>
        public bool isOpen => socketState == SocketState.Open;

        /// <summary>
        /// Set when the server seems to disagree about the player's membership: a guild message has reached a player without a
        /// guild, a member's message was dropped, or the chat tells of an exclusion or a new grade. A request for the guild
        /// clears it.
        /// </summary>
        public bool isGuildInDoubt { get; set; }

        static long MyGuildUID => Director.my?.guildInfo?.guildUID ?? 0;

        static double Now => Stage.Current.Clock.RealTime;

        /// <summary>
        /// Opens the channel unless it is open. If the client is pausing between two attempts, it tries again at once. After a
        /// failed request nothing is opened, because the login is over.
        /// </summary>
        public void KeepOpen()
        {
            if (Kernel.net.lastError != ErrorCode.Nothing)
                return;
            if (isClosed && Director.my is { } my)
                Connect(my.chattingURI);
            else
                mSocketManager?.Hurry();
        }

        /// <summary>
        /// Opens a new connection. The login's cookie proves who the player is. Without a port there is no chat.
        /// </summary>
        public void Connect(string uri)
        {
            LogInfo("Start Connect !!!!");
            mSocketManager?.Dispose();
            if (!WebCall.IsWeb(uri) || new Uri(uri) is not { Port: > 0 } address)
            {
                LogError($"\"{uri}\" is no chat address.");
                return;
            }
            mSocketManager = new EventSocket(address, new Dictionary<string, string> { [PK.cookie] = Packet.cookie });
            mSocketManager.Connected += OnEventConnect;
            mSocketManager.Disconnected += () => LogInfo("OnEventDisconnect()");
            mSocketManager.Failed += reason => LogError("OnEventError()" + reason);
            mSocketManager.Received += OnEvent;
            mSocketManager.Open();
        }

        /// <summary>Closes the channel when a login ends. Callbacks that still wait end with it.</summary>
        public void Disconnect()
        {
            mSocketManager?.Dispose();
            mSentCallbacks.Clear();
        }

        /// <summary>Processes the channel's events. Called once a frame.</summary>
        public void Update()
        {
            FollowGuild();
            if (mSentCallbacks is [var first, ..] && first.deadline <= Now)
                RunSentCallback(first.eventName);
        }

        /// <summary>
        /// Keeps the guild's chat store in step with the player's guild, however that was joined, founded or left.
        /// </summary>
        void FollowGuild()
        {
            if (mGuildUID == MyGuildUID)
                return;
            (mGuildUID, isGuildInDoubt) = (MyGuildUID, false);
            Director.guildChat.ReleaseChatInfos();
            if (mGuildUID != 0 && isOpen)
                SendGuildChatPage(0, LastOfHistory);
        }

        public void SendJoinChatRoom()
        {
            if (Director.my is { } my)
                Send(EVENT_JOIN_CHATROOM, -1, my.uid.ToString(), my.nickName, my.guildInfo?.guildUID.ToString() ?? "");
        }

        /// <summary>Sends a line to the general chat. Returns false if the channel is not open.</summary>
        public bool SendGeneralChatMessage(string msg) => Send(EVENT_GENERAL_MESSAGE, msg);

        /// <summary>
        /// Sends a line to the guild's chat: talk, a notice, or with the further arguments a shared battle. Returns false without
        /// a guild or an open channel.
        /// </summary>
        /// <param name="sentCallback">
        /// It runs once: with the next guild line, after a few seconds without one, or at once if nothing was sent.
        /// </param>
        public bool SendGuildChatMessage(
            string msg, long pid = 0, int reqVer = 0, string bsk = "", string enemyName = "", string enemyGuildName = "",
            uint enemyGuildEmblem = 0, int star = 0, string att = "", Action? sentCallback = null)
        {
            bool isSent = CheckGuild() && Send(
                EVENT_GUILD_MESSAGE, msg, pid, reqVer, bsk, enemyName, star, att, enemyGuildName, enemyGuildEmblem);
            if (!isSent)
                sentCallback?.Invoke();
            else if (sentCallback is not null)
                AddSentCallback(EVENT_GUILD_MESSAGE, sentCallback);
            return isSent;
        }

        /// <summary>Asks for the guild's history.</summary>
        public void SendGuildChatPage(int start, int stop)
        {
            if (CheckGuild())
                Send(EVENT_GUILD_MESSAGE_HISTORY, MyGuildUID.ToString(), start, stop);
        }

        public void SendGuildJoin(long guildUID) => mSocketManager?.Emit(EVENT_GUILD_JOIN, guildUID.ToString());

        public void SendGuildLeave(long guildUID) => mSocketManager?.Emit(EVENT_GUILD_LEAVE, guildUID.ToString());

        /// <summary>Does nothing after a change of the player's name: the server looks the name up for each message.</summary>
        public void SendGuildChangeNickname() => CheckGuild();

        static bool CheckGuild()
        {
            if (MyGuildUID == 0)
                LogInfo("not join guild !!!!");
            return MyGuildUID != 0;
        }

        bool Send(string eventName, params object[] args)
        {
            LogSend(eventName);
            return mSocketManager?.Emit(eventName, args) ?? false;
        }

        public void AddSentCallback(string eventName, Action callback) =>
            mSentCallbacks.Add(new SentCallback(eventName, callback, Now + SentPatience));

        public void RunSentCallback(string eventName)
        {
            if (mSentCallbacks.Count == 0)
                return;
            var due = mSentCallbacks.FindAll(each => each.eventName == eventName);
            mSentCallbacks.RemoveAll(due.Contains);
            foreach (var each in due)
            {
                LogInfo("Sent callback : " + eventName);
                each.callback();
            }
        }

        void OnEventConnect()
        {
            LogInfo("OnEventConnect()");
            SendJoinChatRoom();
        }

        /// <summary>Handles an event from the server, with its arguments as texts.</summary>
        public void OnEvent(string eventName, string[] args)
        {
            LogRecv(eventName, args);
            FollowGuild();
            switch (eventName)
            {
                case EVENT_JOIN_CHATROOM:
                    RecvJoinChatRoom(args);
                    break;
                case EVENT_GENERAL_MESSAGE when ChattingMessage.Parse_GeneralMessage(args) is { } line:
                    Director.generalChat.PushMessage(line);
                    break;
                case EVENT_GUILD_MESSAGE when ChattingMessage.Parse_GuildMessage(args) is { } line:
                    isGuildInDoubt |= MyGuildUID == 0 || ChatHelper.IsMyGradeChange(line.msg);
                    Director.guildChat.PushMessage(line);
                    break;
                case EVENT_GUILD_MESSAGE when args is []:
                    isGuildInDoubt = true;
                    break;
                case EVENT_GUILD_MESSAGE_HISTORY:
                    RecvGuildChatPage(args);
                    break;
            }
            RunSentCallback(eventName);
        }

        void RecvJoinChatRoom(string[] args)
        {
            if (MyGuildUID == 0 || args is not [var who, ..] || !long.TryParse(who, out long uid) || uid != Director.my!.uid)
                return;
            SendGuildChatPage(0, LastOfHistory);
            SendGuildChatMessage(ChatHelper.GenMsg_Guild_Connect());
        }

        static void RecvGuildChatPage(string[] args)
        {
            if (args is not [_, _, ['[', ..] records, var number, ..])
                return;
            if (!int.TryParse(number, out int count) || count < 1)
            {
                LogInfo("guild chatting history count == 0 ?");
                return;
            }
            try
            {
                foreach (var record in JsonHelper.Deserialize(records).Items)
                {
                    if (ChattingMessage.Parse_HistoryRecord(record.Text) is { } line)
                        Director.guildChat.PushMessage(line);
                }
            }
            catch (FormatException fault)
            {
                LogError(fault.Message);
            }
        }

        static void LogInfo(string msg) => logger?.Invoke("Net2 >> " + msg);

        static void LogSend(string eventName) => logger?.Invoke("Net2 Send > " + eventName);

        static void LogRecv(string eventName, string[] args) =>
            logger?.Invoke($"Net2 Recv < {eventName} :{string.Concat(args.Select(static arg => $" [{arg}]"))}");

        static void LogError(string msg) => logger?.Invoke("Net2 Error !!! >> " + msg);
    }
}
