using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>The scene that plays a recorded battle.</summary>
[OnlyShows]
public sealed class ReplayScene : BattleSceneBase
{
    ReplaySceneParam? mParam;
    bool mIsLoaded;
    JSONNode mReplayNode;

    public override bool IsLoadSucceeded => mIsLoaded && !mReplayNode.IsNone;

    /// <summary>Returns to the town, and there to the page from which the replay was opened.</summary>
    public static void Leave(ReplayFrom from) => Director.ChangeScene(Scenes.Town, release: true, from switch
    {
        ReplayFrom.BattleRecord => new TownSceneParam { reqType = TownSceneRequestType.BattleRecords },
        ReplayFrom.Chatting => new TownSceneParam { reqType = TownSceneRequestType.Chatting },
        ReplayFrom.ClanWar => new TownSceneParam { reqType = TownSceneRequestType.Rematch, rematchType = BattleType.ClanWar },
        _ => new TownSceneParam(),
    });

    public override void InitParam(SceneParam? param) =>
        (mParam, mIsLoaded, mReplayNode) = (param as ReplaySceneParam, false, default);

    public override IEnumerator Loading()
    {
        if (mParam is not { } param)
            yield break;
        if (param.unofficial)
            OnLoaded(RESULT_CODE.SUCCESS, param.unofficialReplayData);
        else
            Director.replayCache.GetReplay(
                param.from == ReplayFrom.ClanWar, param.replaySession, param.viewCount, param.pid, OnLoaded);
        while (!mIsLoaded)
            yield return null;
        if (mReplayNode.IsNone)
        {
            Director.loadFailInfo = new Director.LoadFailInfo
            {
                title = LocalHelper.GetText("GAMEPOPUP_ACTIONRECORD_TITLE_LOADINGERROR"),
                message = param.from == ReplayFrom.Chatting
                    ? LocalHelper.GetText("GAMEPOPUP_ACTIONRECORD_DESC_DELETEHISTORY_FB")
                    : LocalHelper.GetText("GAMEPOPUP_ACTIONRECORD_DESC_LOADINGERROR"),
            };
            yield break;
        }
        yield return Load(Battle.BuildReplay(mReplayNode, Director.my?.uid ?? INVALID_UID));
    }

    public override void OnBegin()
    {
        base.OnBegin();
        Battle.InitCamera();
        var (ground, distance) = Battle.FindOverview();
        Director.cam.SetPosition(ground, distance);
        Director.cam.camLock = false; // the end of the last battle has locked it
        OpenDisplay(
            UI2D_BattleMain.Type.Replay, new BattleSceneParam { battleType = Battle.battleType, replayFrom = mParam!.from });
    }

    public override void OnStartChange()
    {
        Director.ui.Hide("ui_battle");
        Director.ui.Hide("ui_battleReplayResult");
        base.OnStartChange();
    }

    void OnLoaded(RESULT_CODE code, JSONNode node) =>
        (mReplayNode, mIsLoaded) = (code == RESULT_CODE.SUCCESS ? node : default, true);

    protected override void OnEndBattle(BattleEndType type)
    {
        Director.audio.StopBGM();
        Queue(End());

        static IEnumerator End()
        {
            Director.ui.CloseMessageBox();
            Director.ui.Deactive("ui_battle");
            yield return Wait.Seconds(battle_result_delay);
            Director.ui.Hide("ui_battle");
        }
    }

    protected override IEnumerator ShowResult(BattleResult? result)
    {
        yield return null;
        Director.ui.GetUI<UI2D_ReplayResult>("ui_battleReplayResult")?.Show(result!, OnResultClose, OnReplay);
    }

    void OnResultClose() => Leave(mParam!.from);

    void OnReplay() => Director.ChangeCurScene(release: true, mParam);
}
