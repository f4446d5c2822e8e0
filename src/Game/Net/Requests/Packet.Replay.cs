/*
 * Moves battle replays between the game and the server, and fetches the list of past battles.
 * Uploads, views and the battle list go out through Post, and their answers are parsed into
 * packets. A download takes another path: ReqFile.Fetch sends the request itself, checks the raw
 * bytes, writes them to disk and reports a result code with a path. The battle session key ties
 * both sides together, since it goes into the request and also determines the name of the local
 * file.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static class Replay
    {
        [Route("replay/invpvp/upload.orvo")]
        public sealed class ReqUpload : PacketReqWeb<AnsUpload>
        {
            public long UID;
            public string BATTLE_SESSION_KEY;
            public byte[] RP_FILE;
            public int RP_VER;

            public static void Send(
                long targetUID, string battleSessionKey, byte[] stream, int ver, Action<AnsUpload>? onResult) =>
                new ReqUpload { UID = targetUID, BATTLE_SESSION_KEY = battleSessionKey, RP_FILE = stream, RP_VER = ver }
                    .Post(onResult);

            /// <summary>Parses the answer. A failure is shown only if somebody waits for the result of the upload.</summary>
            private protected override AnsUpload Parse(JSONNode node) =>
                PacketAnsWeb.Parse<AnsUpload>(node, tellsOfFailure: onResult is not null);
        }

        public sealed class AnsUpload : PacketAnsWeb;

        /// <summary>Requests a replay. The answer is the file itself, or begins with "error".</summary>
        public abstract class ReqFile : PacketReqWeb
        {
            public string BATTLE_SESSION_KEY;

            /// <summary>Downloads the replay into the folder of replays; the callback gets its path.</summary>
            internal void Fetch(Action<RESULT_CODE, string?>? onResult)
            {
                // The path is worked out from the session key before anything is sent. Without
                // one, the callback gets ERROR and null at once and no request goes out.
                if (OrvoPath.GetReplayFile(BATTLE_SESSION_KEY) is not { } path)
                {
                    End(null);
                    return;
                }
                // Post is not used, because the answer is a file and not a packet to parse.
                // PushStream and Initialize must both have run before ToStream() is evaluated as
                // an argument of Send.
                PushStream(NetTimer.Now);
                Initialize();
                // Runs when the call is over. A missing call gives Store null bytes, which it
                // refuses, so that case also ends in ERROR.
                Kernel.net.Send(url, ToStream(), AddCookie, call => End(Store(call?.Bytes, path) ? path : null));

                // Derives the code from the path alone, so SUCCESS comes with a path and ERROR
                // with null. Without a callback the file is still stored.
                void End(string? file) => onResult?.Invoke(file is null ? RESULT_CODE.ERROR : RESULT_CODE.SUCCESS, file);
            }

            static bool Store(byte[]? bytes, string path)
            {
                try
                {
                    FileHelper.CreateDirectory(OrvoPath.GetReplayPath());
                    // Five is the length of "error", and shorter or missing answers are refused
                    // too. An answer "error:3" matches in its first five bytes, so nothing is
                    // written and the result is false.
                    return bytes is { Length: >= 5 } && !bytes.AsSpan().StartsWith("error"u8)
                        && FileHelper.WriteFile(path, bytes);
                }
                catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
                {
                    // Disk failures become false, so that the callback still hears of them as
                    // ERROR. Other exceptions pass through.
                    return false;
                }
            }
        }

        /// <summary>
        /// Adds only a route and PID to ReqFile; the caller gets a path instead of an answer
        /// packet.
        /// </summary>
        [Route("replay/invpvp/download.orvo")]
        public sealed class ReqDownload : ReqFile
        {
            public uint PID;

            public static void Send(string battleSessionKey, uint pid, Action<RESULT_CODE, string?>? onResult) =>
                new ReqDownload { BATTLE_SESSION_KEY = battleSessionKey, PID = pid }.Fetch(onResult);
        }

        [Route("replay/invpvp/view.orvo")]
        public sealed class ReqView : PacketReqWeb<AnsView>
        {
            public string BATTLE_SESSION_KEY;

            public static void Send(string battleSessionKey, Action<AnsView>? onResult) =>
                new ReqView { BATTLE_SESSION_KEY = battleSessionKey }.Post(onResult);
        }

        public sealed class AnsView : PacketAnsWeb;
    }

    /// <summary>The history of battles.</summary>
    public static class BattleRecord
    {
        [Route("bthis/list.orvo")]
        public sealed class ReqBattleRecord : PacketReqWeb<AnsBattleRecord>
        {
            public static void Send(Action<AnsBattleRecord>? onResult) => new ReqBattleRecord().Post(onResult);
        }

        public sealed class AnsBattleRecord : PacketAnsWeb
        {
            public Net.Struct.BattleRecord[] bt_his;

            /// <summary>
            /// Replaces the received array with the result of Latest, as AnsUserInfo does for its
            /// own records, so both lists follow the same rule.
            /// </summary>
            private protected override void Apply() => bt_his = Latest(bt_his);
        }
    }
}
