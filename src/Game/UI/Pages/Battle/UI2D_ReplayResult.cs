using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>The end of a replay: who has fought, what was taken and what was saved.</summary>
public sealed class UI2D_ReplayResult : UIPopupBase
{
    /// <summary>The column of the attacker or of the defender.</summary>
    sealed class Side(UIBase page, string who)
    {
        public void Show(int level, string? name, int tierPoint, uint emblemID, string? guildName)
        {
            Write("Lv", TextHelper.NumberText(level));
            Write("Name", Text.WithoutTags(name ?? ""));
            page.GetUIComponent<IconSet>($"img_{who}Tier")!.Apply(DataHelper.GetTierData(tierPoint).sid);
            var mark = guildName is null or "" or NULL_STR ? null : DataHelper.GetGuildMarkData(emblemID);
            Switch($"obj_{who}Guild", mark is not null);
            if (mark is null)
                return;
            page.GetUIComponent<IconSet>($"img_{who}Guild")!.Apply(mark.sid);
            Write("Guild", Text.WithoutTags(guildName!));
        }

        public void ShowResources(BattleResult result, int[] amounts)
        {
            Switch($"obj_{who}ResTitle", IsShowRes(result.battleType));
            Switch($"obj_{who}Res", IsShowRes(result.battleType));
            Switch($"{who}Resource{ResHelper.TITANIUM}", result.activeTitanium);
            for (int i = 0; i < ResHelper.MAX_PILLAGE_RES; i++)
                Write($"Resource{i}", TextHelper.NumberText(ResHelper.GetArrayValueSafe(amounts, i)));
        }

        void Write(string what, string text) => page.GetUIComponent<Text>($"txt_{who}{what}")!.Value = text;

        void Switch(string name, bool on) => page.GetUIObject(name)!.SetActive(on);
    }

    [Wired("bt_end")] Button mBtnEnd = null!;
    [Wired("bt_replay")] Button mBtnReplay = null!;
    [Wired("txt_build")] Text mTxtDefenderBuildings = null!;
    Action? mOnClose, mOnReplay;

    public static bool IsShowRes(BattleType type) =>
        type is not (BattleType.ClanWar or BattleType.MapTest or BattleType.Friendly);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnEnd, OnEndBattleResult);
        AddListenerToButton(mBtnReplay, OnReplay);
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
        int lit = Director.battle.isDefenceWatched ? 2 : 1;
        for (int i = 0; i < MAX_STARPOINT; i++)
            GetUIComponent<ImageSet>($"img_star{i}")!.Apply(i < result.starPoint ? lit : 0);
        Director.audio.Play(UI2D_BattleResultInfo_Title.SoundOf(result), Object);
        if (result.repResult is not { } rep)
            return;
        Side attacker = new(this, "attacker"), defender = new(this, "defender");
        attacker.Show(rep.attackerLv, rep.attackerName, rep.attackerTierPoint, rep.attackerGuildEmblemID, rep.attackerGuildName);
        defender.Show(rep.defenderLv, rep.defenderName, rep.defenderTierPoint, rep.defenderGuildEmblemID, rep.defenderGuildName);
        attacker.ShowResources(result, rep.pillagedRes);
        defender.ShowResources(result, ResHelper.SubtractSafe(rep.pillagableRes, rep.pillagedRes));
        mTxtDefenderBuildings.Value = LocalHelper.GetTextFormat(
            "UI_BATTLE_DESC_ENEMYBUILDINGS", rep.totalBuildingCnt - rep.destroyedBuildingCnt, rep.totalBuildingCnt);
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
