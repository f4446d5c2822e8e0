/*
 * Checks the scripts of staged raids, from the reading of one action up to the tool that edits
 * them. Single actions and the JSON form need no game; the last test makes a TestIsland, saves a
 * script through WarDirectionTool and reads it back both with the tool and with Drafts.StagedRaid.
 * Reading an action forgives bad values, while the tool refuses a bad document as a whole.
 */
using Orvo.Game.OrvoE;
using Orvo.Runtime;
using WarInfo = Orvo.Game.WarDirectionData.WarInfo;

namespace Orvo.Game.Tests;

public sealed class WarDirectionTests
{
    /// <summary>
    /// Shared by the tests, so vary it using with and do not write to it. The quotes in the comment
    /// test the escaping.
    /// </summary>
    static readonly WarInfo view = new()
    {
        actionType = WarDirectionActionType.Camera,
        armsID = 7,
        armsLv = 2,
        targetPos = new Point2(12, 7),
        delayTime = 1.5f,
        cutSceneID = 110,
        cameraDistance = 30,
        cameraDuration = 2.25f,
        comment = "a \"note\"",
        timeScale = 0.5f,
    };

    /// <summary>
    /// A value that cannot be read falls back to its default and the action still counts as read.
    /// Enum names need their exact case, a point needs brackets and two numbers, and one number too
    /// large for an int spoils both.
    /// </summary>
    [Theory]
    [InlineData("""{"ActionType":"CutScene","TargetPos":"( 3 , 4 )"}""", WarDirectionActionType.CutScene, 3, 4)]
    [InlineData("""{"ActionType":"camera","TargetPos":"12, 7"}""", WarDirectionActionType.Arms, 0, 0)]
    [InlineData("""{"TargetPos":"(1, 2, 3)"}""", WarDirectionActionType.Arms, 0, 0)]
    [InlineData("""{"TargetPos":"(1, 99999999999)"}""", WarDirectionActionType.Arms, 0, 0)]
    public void An_action_is_read_leniently(string json, WarDirectionActionType type, int x, int y)
    {
        var action = new WarInfo();
        Assert.True(action.Deserialize(JSONNode.Parse(json)));
        Assert.Equal((type, new Point2(x, y)), (action.actionType, action.targetPos));
    }

    [Fact]
    public void A_script_without_actions_has_no_key_for_them()
    {
        // An empty list writes no key, yet reading gives an empty list and not null.
        var node = new WarDirectionData { mapName = "Cove_1", warInfos = [] }.Serialize();
        var read = new WarDirectionData();
        Assert.True(node["WarInfos"].IsNone && read.Deserialize(node));
        Assert.Empty(read.warInfos!);
    }

    [Fact]
    public void A_saved_script_is_the_staged_raid_and_loads_again_equal()
    {
        using var game = new TestIsland();
        Assert.Null(WarDirectionHelper.Load("nothing"));
        var tool = new SceneObject("Tool").Add<WarDirectionTool>();
        tool.Initialize();
        tool.MapLoad(ToolFolder.Islands.PathOf("Market_3"), "Market_3");
        var island = tool.map;
        (tool.MapName, tool.ReplayCover) = ("Sunken", true);
        WarInfo[] actions = [view, view with { actionType = WarDirectionActionType.CutScene }];
        tool.WarInfos.AddRange(actions);
        string path = ToolFolder.Scripts.PathOf("WardirectionData");
        tool.Save(path);
        Assert.Equal(actions, Drafts.StagedRaid()!.warInfos);

        (tool.MapName, tool.ReplayCover) = ("", false);
        // Load has to replace the actions still in the list; adding to them would give four.
        tool.Load(path);
        Assert.True(tool is { MapName: "Sunken", ReplayCover: true });
        Assert.Equal(actions, tool.WarInfos);
        Assert.Same(island, tool.map); // there is no such island

        IJsonSerializable[] bad =
        [
            new StageAsset(),
            new WarDirectionData { mapName = "../Market_3" },
            new WarDirectionData { mapName = "Market_3", warInfos = [view with { timeScale = -1 }] },
        ];
        foreach (var document in bad)
        {
            ToolFolder.Write(path, document);
            Assert.Throws<ToolException>(() => tool.Load(path));
            Assert.Equal(actions, tool.WarInfos);
        }

        // The loop left a bad document at this path, so the good one is written again. The refused
        // save after it must leave that file as it is.
        tool.Save(path);
        tool.WarInfos.Add(view with { targetPos = new Point2(12, -1) });
        Assert.Throws<ToolException>(() => tool.Save(path));
        Assert.Equal(actions, Drafts.StagedRaid()!.warInfos);
    }
}
