/*
 * Fills the panels that describe the target. SetTarget stores an opponent and shows the owner and
 * the map; the caller then opens the panel of its mode, such as loot, ranked rewards or a plain
 * text. Opening a panel does not close another, so ClearTargetInfo has to hide them all through
 * HideInfoElements before a new target is shown. For a guild war, SetClanWarInfo chooses between
 * the loot, a countdown and a reason why there is nothing to win.
 */
using System.Globalization;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>The information about the target: the owner of the island, and a panel for each kind of battle.</summary>
public sealed partial class UI2D_Match
{
    public sealed class PlayerInfo
    {
        [Wired] public SceneObject body = null!;
        [Wired] public IconSet tier = null!, guildMark = null!;
        [Wired] public Text lv = null!, nickname = null!, guildName = null!;
    }

    public sealed class DestructInfo
    {
        [Wired] public SceneObject body = null!;
        [Wired] public ImageSet[] lostStars = [];
        [Wired] public Text destructInfo = null!;
    }

    /// <summary>A panel that lists resources by their type.</summary>
    public abstract class LootInfo
    {
        [Wired] public SceneObject body = null!;
        [Wired] public SceneObject[] resources = [];
        [Wired] public Text[] resourceValues = [];

        /// <summary>
        /// The position in the resources array is the resource type, so resourceValues must have
        /// the same order and at least the same length.
        /// </summary>
        public void Show(int[] amounts, Predicate<int>? isKnown = null)
        {
            body.SetActive(true);
            foreach (var (type, entry) in resources.Index())
            {
                int amount = ResHelper.GetArrayValueSafe(amounts, type);
                // Without a predicate the comparison is null != false, which is true, so only the
                // amount decides. An amount of 50 is then shown and 0 is hidden; with a predicate
                // that returns false, 50 is hidden too.
                entry.SetActive(amount > 0 && isKnown?.Invoke(type) != false);
                resourceValues[type].Value = Write(amount);
            }
        }

        /// <summary>
        /// Overridden where loot needs another format, as for a stage.
        /// </summary>
        protected virtual string Write(int amount) => TextHelper.SignedNumberText(amount);
    }

    /// <summary>
    /// Adds nothing, but LootInfo is abstract and the page needs a concrete type to wire.
    /// </summary>
    public sealed class PlunderModeInfo : LootInfo;

    public sealed class ClanWarModeInfo : LootInfo;

    public sealed class RankedModeInfo
    {
        [Wired] public SceneObject body = null!, zephCoinReward = null!, tierPointReward = null!, roundPointReward = null!;
        [Wired] public Text coinLimit = null!;
    }

    /// <summary>A panel with a text in place of loot.</summary>
    public sealed class DefaultModeInfo
    {
        [Wired] public SceneObject body = null!;
        [Wired] public Text title = null!, desc = null!;

        public void Show(string heading, string text)
        {
            body.SetActive(true);
            // An empty heading hides the title object, so that only the description remains.
            title.Object.SetActive(heading.Length > 0);
            (title.Value, desc.Value) = (heading, text);
        }
    }

    [Wired] PlayerInfo _playerInfo = null!;
    [Wired] DestructInfo _destructionInfo = null!;
    [Wired] PlunderModeInfo _plunderMode = null!;
    [Wired] RankedModeInfo _rankedMode = null!;
    [Wired] ClanWarModeInfo _clanWarMode = null!;
    [Wired] DefaultModeInfo _defaultMode = null!;

    /// <summary>
    /// A panel that some mode can open has to be in this list, or it would stay visible when the
    /// target changes. The countdown of the target is not stopped here; ClearTargetInfo does that.
    /// </summary>
    void HideInfoElements()
    {
        // Has to be tested before the loop below, which makes the boost panel inactive.
        if (_boostInfo.body.Active)
            Director.tooltip.CloseTooltip();
        mBoostRoutine?.Stop();
        ReadOnlySpan<SceneObject> all =
        [
            _searching, _searchFailed, _playerInfo.body, _stageInfo.body, _stageInfo.limit, _destructionInfo.body, _map,
            _targetHoldLimit, _singleMode.body, _plunderMode.body, _rankedMode.body, _clanWarMode.body, _defaultMode.body,
            _boostInfo.body,
        ];
        foreach (var element in all)
            element.SetActive(false);
    }

    /// <summary>Sets another player as the target.</summary>
    void SetTarget(EnemyPlayer target)
    {
        mEnemyPlayer = target;
        SetPlayerInfo(target);
        SetMinimap(target);
    }

    void SetPlayerInfo(EnemyPlayer target)
    {
        _playerInfo.body.SetActive(true);
        // Names are chosen by players, so tags are removed to keep them from being read as markup
        // in the label.
        _playerInfo.nickname.Value = Text.WithoutTags(target.nickName);
        _playerInfo.lv.Value = $"{target.level}";
        _playerInfo.tier.Apply(target.curTierData?.sid);
        _playerInfo.tier.Activate(mBattleType != OrvoC.BattleType.ClanWar); // a war does not tell it
        _playerInfo.guildMark.Apply(GuildHelper.GetGuildMark(target.guildEmblemID));
        _playerInfo.guildName.Value = Text.WithoutTags(GuildHelper.GetGuildName(target.guildName));
    }

    void SetClanWarInfo(EnemyPlayer target)
    {
        _destructionInfo.body.SetActive(true);
        // With two lost stars, the images at index 0 and 1 get 1 and the image at index 2 gets 0.
        foreach (var (index, star) in _destructionInfo.lostStars.Index())
            star.Apply(index < target.lostStar ? 1 : 0);
        // The invariant culture gives a decimal point in every language: 45.5 becomes "45.50".
        _destructionInfo.destructInfo.Value = LocalHelper.GetTextFormat(
            "GUILDWAR_MATCH_DESC_DESTROY_RATIO", target.destructionPerc.ToString("0.00", CultureInfo.InvariantCulture));

        var verdict = War.CanAttackable(target);
        // A target that can be attacked but has no loot left fails this test and ends in the last
        // branch, where WhyNoPrize gives the reason.
        if (verdict == GuildWarBattleMatch.Enable && ResHelper.GetValidResourceCount(target.pillagableRes) > 0)
            _clanWarMode.Show(target.pillagableRes, My.IsEnableRes);
        else if (verdict == GuildWarBattleMatch.NotWarDay)
        {
            // The description starts empty because the countdown writes it.
            _defaultMode.Show(War.GetWarStepText(), "");
            // Stored in the field of the hold timer so that a new search or Hide stops it. Nothing
            // is done at the end, since OnChangeWar reacts to the new step. mTargetHoldLimitTime
            // stays 0, as no opponent is held.
            mTargetHoldUpdateRoutine = StartTask(
                CountDown(_defaultMode.desc, War.nextStepDate, static () => { }, LocalHelper.GetText("COMMON_REMAIN")));
        }
        else
            _defaultMode.Show("", WhyNoPrize(verdict));
    }

    /// <summary>
    /// Enable arrives here only when no loot is left. NotWarDay is handled by the caller, and any
    /// verdict without an arm gives an empty text.
    /// </summary>
    static string WhyNoPrize(GuildWarBattleMatch verdict) => verdict switch
    {
        GuildWarBattleMatch.Enable => LocalHelper.GetText("GUILDWAR_BATTLERESULT_DESC_ALREADY_OBTAIN_BONUS"),
        GuildWarBattleMatch.MyGuildMember => LocalHelper.GetText("GUILDWAR_MATCH_DESC_SAME_CLAN"),
        GuildWarBattleMatch.ImNotWarMember => LocalHelper.GetText("GUILDWAR_UI_DESC_NOT_ENTRY"),
        GuildWarBattleMatch.DestroyAll => LocalHelper.GetText("GUILDWAR_UI_DESC_ALL_DESTROY"),
        GuildWarBattleMatch.Attacked => LocalHelper.GetText("GUILDWAR_UI_DESC_NOW_BATTLE"),
        _ => "",
    };
}
