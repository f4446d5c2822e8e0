using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The old and the new level of the player, and what the new one allows.</summary>
public sealed class LevelUpPopupInfo
{
    public int prvUserLv, curUserLv;
    public bool isHqUpgradable;
    public int availableObstacleCount;

    public static LevelUpPopupInfo For(int prvLv, int curLv) => new()
    {
        prvUserLv = prvLv,
        curUserLv = curLv,
        isHqUpgradable = Director.town.hqDataList.Any(row => row.requirePlayerLv == curLv),
        availableObstacleCount = ObstacleDataCollection.inst.FirstRows().Count(row => row.requiredPlayerLevel == curLv),
    };
}

/// <summary>Announces a new level of the player. A tap anywhere closes it.</summary>
public sealed class UI2D_LevelUpPopup : UIPopupBase
{
    const string audio_level_up = "level_up";

    [Wired] Text _txtLevel = null!;
    [Wired] Button _btnClose = null!;

    public static void Announce(int prvLv, int curLv) => Director.ui.Announce(
        Announcement.LevelUp,
        () => Director.ui.GetUI<UI2D_LevelUpPopup>("ui_lvUpPopup")?.Show(LevelUpPopupInfo.For(prvLv, curLv)));

    public override void Initialize()
    {
        base.Initialize();
        popOrder = 1;
        AddListenerToButton(_btnClose, Hide);
    }

    public void Show(LevelUpPopupInfo info)
    {
        Show();
        _txtLevel.Value = info.curUserLv.ToString();
        Director.audio.Play(audio_level_up, Object);
    }
}
