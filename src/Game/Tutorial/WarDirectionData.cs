using Orvo.Runtime;
using Keys = Orvo.Game.JK.WARDIRECTIONDATA;

namespace Orvo.Game;

/// <summary>The kinds of actions in a staged raid. Files contain their names.</summary>
public enum WarDirectionActionType { Arms, CutScene, Camera }

/// <summary>The script of a staged raid: the island, and the actions that are played on it one after the other.</summary>
public class WarDirectionData : FILE.Header
{
    /// <summary>One action: a strike, a scene of the story, or a move of the camera.</summary>
    public record struct WarInfo : IJsonSerializable
    {
        public WarDirectionActionType actionType;
        public uint armsID;
        public int armsLv;

        /// <summary>The build tile of a strike or a camera move.</summary>
        public Point2 targetPos;

        /// <summary>Seconds to wait before the action.</summary>
        public float delayTime;

        public int cutSceneID;
        public float cameraDistance, cameraDuration;

        /// <summary>A note for the editor.</summary>
        public string? comment;

        /// <summary>The speed of the battle from this action on.</summary>
        public float timeScale;

        public readonly JSONNode Serialize()
        {
            var node = JSONNode.Object();
            node[Keys.ActionType] = actionType.ToString();
            node[Keys.ArmsID] = armsID;
            node[Keys.ArmsLv] = armsLv;
            node[Keys.TargetPos] = targetPos.ToString();
            node[Keys.DelayTime] = delayTime;
            node[Keys.CutSceneID] = cutSceneID;
            node[Keys.CameraDistance] = cameraDistance;
            node[Keys.Comment] = comment ?? "";
            node[Keys.CameraDuration] = cameraDuration;
            node[Keys.TimeScale] = timeScale;
            return node;
        }

        public bool Deserialize(JSONNode node)
        {
            actionType = node.GetEnum<WarDirectionActionType>(Keys.ActionType);
            armsID = node[Keys.ArmsID].UInt;
            armsLv = node[Keys.ArmsLv].Int;
            targetPos = PointOf(node[Keys.TargetPos]);
            delayTime = node[Keys.DelayTime].Float;
            cutSceneID = node[Keys.CutSceneID].Int;
            cameraDistance = node[Keys.CameraDistance].Float;
            comment = node[Keys.Comment].Text;
            cameraDuration = node[Keys.CameraDuration].Float;
            timeScale = node[Keys.TimeScale].Float;
            return true;
        }
    }

    /// <summary>The name of the defender's layout.</summary>
    public string? mapName;

    /// <summary>Whether the island is shown as the viewer's own, with all its buildings.</summary>
    public bool replayCover;

    public WarInfo[]? warInfos;

    public override JSONNode Serialize()
    {
        var node = base.Serialize();
        node[Keys.MapName] = mapName ?? "";
        node[Keys.ReplayCover] = replayCover;
        Write(node, Keys.WarInfos, warInfos ?? []);
        return node;
    }

    public override bool Deserialize(JSONNode node)
    {
        if (!base.Deserialize(node))
            return false;
        mapName = node[Keys.MapName].Text;
        replayCover = node[Keys.ReplayCover].Bool;
        warInfos = Read<WarInfo>(node[Keys.WarInfos]);
        return true;
    }
}

public static class WarDirectionHelper
{
    /// <summary>
    /// Loads a script from the package; null if there is none. An unreadable script has no island and no actions.
    /// </summary>
    public static WarDirectionData? Load(string assetName)
    {
        if (Kernel.pack.GetObject<TextAsset>(OrvoPath.BUNDLE_PATH_WARDIRECTIONDATA, assetName) is not { Bytes.Length: > 0 } file)
            return null;
        var script = new WarDirectionData();
        script.FromJson([.. file.Bytes]); // a copy, since the bytes are deciphered in place
        return script;
    }
}
