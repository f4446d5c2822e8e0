using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>The result of a replay: both players, the loot that was taken, and the rest that was saved.</summary>
public sealed class UI2D_ReplayResult : UIPopupBase
{
    [Wired("bt_end")] Button mBtnEnd = null!;
    [Wired("bt_replay")] Button mBtnReplay = null!;
    [Wired("txt_attackerLv")] Text mTxtAttackerLv = null!;
    [Wired("txt_attackerName")] Text mTxtAttackerName = null!;
    [Wired("img_attackerTier")] IconSet mIcnAttackerTier = null!;
    [Wired("obj_attackerGuild")] SceneObject mObjAttackerGuild = null!;
    [Wired("img_attackerGuild")] IconSet mIcnAttackerGuild = null!;
    [Wired("txt_attackerGuild")] Text mTxtAttackerGuild = null!;
    [Wired("obj_attackerResTitle")] SceneObject mObjAttackerResTitle = null!;
    [Wired("obj_attackerRes")] SceneObject mObjAttackerRes = null!;
    [Wired("attackerResource2")] SceneObject mAttackerTitaniumRes = null!;
    [Wired("txt_defenderLv")] Text mTxtDefenderLv = null!;
    [Wired("txt_defenderName")] Text mTxtDefenderName = null!;
    [Wired("img_defenderTier")] IconSet mIcnDefenderTier = null!;
    [Wired("obj_defenderGuild")] SceneObject mObjDefenderGuild = null!;
    [Wired("img_defenderGuild")] IconSet mIcnDefenderGuild = null!;
    [Wired("txt_defenderGuild")] Text mTxtDefenderGuild = null!;
    [Wired("obj_defenderResTitle")] SceneObject mObjDefenderResTitle = null!;
    [Wired("obj_defenderRes")] SceneObject mObjDefenderRes = null!;
    [Wired("defenderResource2")] SceneObject mDefenderTitaniumRes = null!;
    [Wired("txt_build")] Text mTxtDefenderBuildings = null!;
    ImageSet[] mImgSetStars = [];
    Text[] mTxtAttackerRes = [], mTxtDefenderRes = [];
    Action? mOnClose, mOnReplay;

    public static bool IsShowRes(BattleType type) =>
        type is not (BattleType.ClanWar or BattleType.MapTest or BattleType.Friendly);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnEnd, OnEndBattleResult);
        AddListenerToButton(mBtnReplay, OnReplay);
        mImgSetStars = Numbered<ImageSet>("img_star", MAX_STARPOINT);
        mTxtAttackerRes = Numbered<Text>("txt_attackerResource", ResHelper.MAX_PILLAGE_RES);
        mTxtDefenderRes = Numbered<Text>("txt_defenderResource", ResHelper.MAX_PILLAGE_RES);

        T[] Numbered<T>(string name, int count) where T : class =>
            [.. Enumerable.Range(0, count).Select(i => GetUIComponent<T>(name + i)!)];
    }

    public void Show(BattleResult result, Action? onClose, Action? onReplay)
    {
        (mOnClose, mOnReplay) = (onClose, onReplay);
        InitResult(result);
        Show();
    }

    public override void OnBackButton() => OnEndBattleResult();

    void InitResult(BattleResult result)
    {
        bool isDefence = Director.battle.isDefenceWatched;
        int lit = isDefence ? 2 : 1;
        for (int i = 0; i < MAX_STARPOINT; i++)
            mImgSetStars[i].Apply(i < result.starPoint ? lit : 0);
        Director.audio.Play(UI2D_BattleResultInfo_Title.SoundOf(result), Object);
        if (result.repResult is not { } rep)
            return;
        UI2D_BattleMain.ShowLevel(mTxtAttackerLv, rep.attackerLv, isOwn: !isDefence);
        UI2D_BattleMain.ShowLevel(mTxtDefenderLv, rep.defenderLv, isOwn: isDefence);
        ShowPlayer(mTxtAttackerName, mIcnAttackerTier, rep.attackerName, rep.attackerTierPoint);
        ShowPlayer(mTxtDefenderName, mIcnDefenderTier, rep.defenderName, rep.defenderTierPoint);
        ShowGuild(mObjAttackerGuild, mIcnAttackerGuild, mTxtAttackerGuild, rep.attackerGuildEmblemID, rep.attackerGuildName);
        ShowGuild(mObjDefenderGuild, mIcnDefenderGuild, mTxtDefenderGuild, rep.defenderGuildEmblemID, rep.defenderGuildName);
        foreach (var group in (SceneObject[])[mObjAttackerResTitle, mObjAttackerRes, mObjDefenderResTitle, mObjDefenderRes])
            group.SetActive(IsShowRes(result.battleType));
        mAttackerTitaniumRes.SetActive(result.activeTitanium);
        mDefenderTitaniumRes.SetActive(result.activeTitanium);
        ShowAmounts(mTxtAttackerRes, rep.pillagedRes);
        ShowAmounts(mTxtDefenderRes, ResHelper.SubtractSafe(rep.pillagableRes, rep.pillagedRes));
        mTxtDefenderBuildings.Value = LocalHelper.GetTextFormat(
            "UI_BATTLE_DESC_ENEMYBUILDINGS", rep.totalBuildingCnt - rep.destroyedBuildingCnt, rep.totalBuildingCnt);
    }

    static void ShowPlayer(Text txtName, IconSet tier, string? name, int tierPoint)
    {
        txtName.Value = Text.WithoutTags(name ?? "");
        tier.Apply(DataHelper.GetTierData(tierPoint).sid);
    }

    static void ShowGuild(SceneObject group, IconSet icon, Text label, uint emblemID, string? name)
    {
        var mark = name is null or "" or NULL_STR ? null : DataHelper.GetGuildMarkData(emblemID);
        group.SetActive(mark is not null);
        if (mark is null)
            return;
        icon.Apply(mark.sid);
        label.Value = Text.WithoutTags(name!);
    }

    static void ShowAmounts(Text[] labels, int[] amounts)
    {
        for (int i = 0; i < labels.Length; i++)
            labels[i].Value = TextHelper.NumberText(ResHelper.GetArrayValueSafe(amounts, i));
    }

    void OnEndBattleResult()
    {
        Hide();
        mOnClose?.Invoke();
    }

    void OnReplay()
    {
        Hide();
        mOnReplay?.Invoke();
    }
}
