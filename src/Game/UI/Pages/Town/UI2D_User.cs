using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The player's name, level and experience. The ring fills once the icons of experience have arrived, then a new level is
/// announced.
/// </summary>
public sealed class UI2D_User : UIMainBase, ICounterPage
{
    const float RES_CHANGE_SPEED = 3;
    const float EXP_EPSILON = 0.01f;

    readonly ArrivalQueue<int> mExpQueue = new();
    [Wired] Button _infoButton = null!;
    [Wired] Text _tierName = null!;
    [Wired] IconSet _tierIcon = null!;
    [Wired] SceneObject _normalRankBG = null!;
    [Wired] SceneObject _topRankBG = null!;
    [Wired] Text _level = null!;
    [Wired] Text _nickName = null!;
    [Wired] Slider _prgExp = null!;
    [Wired] Slider _prgExpUp = null!;
    [Wired] SceneObject _expTransform = null!;
    [Wired] IconSet _imgGuild = null!;
    [Wired] Text _txtGuild = null!;

    /// <summary>
    /// The displayed experience. It is a double because a float is too coarse for high totals ever to reach the target.
    /// </summary>
    double mCurExp;

    int mTrgExp, mCurLevel, mTrgLevel;
    bool mChangeExp;

    /// <summary>Whether the ring is still filling up to a new level.</summary>
    public bool isRising => isShow && mCurLevel != My.level;

    static MyPlayer My => Director.my!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_infoButton, ShowTooltip);
    }

    public override void Show()
    {
        if (!isShow)
        {
            My.onChangeExp += OnChangeExp;
            My.onChangeGuildInfo += OnChangeGuildInfo;
            My.onChangeTier += OnChangeTier;
            (mCurLevel, mTrgLevel, mCurExp, mTrgExp, mChangeExp) = (My.level, My.level, My.exp, My.exp, false);
            ShowExp(mCurLevel);
        }
        base.Show();
        Refresh();
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        if (isRising) // the ring no longer gets there
            UI2D_LevelUpPopup.Announce(mCurLevel, My.level);
        mExpQueue.Clear();
        My.onChangeExp -= OnChangeExp;
        My.onChangeGuildInfo -= OnChangeGuildInfo;
        My.onChangeTier -= OnChangeTier;
        base.Hide();
    }

    /// <summary>
    /// Shows the player's current name, tier and guild. Experience is left to arrive, because a new level is announced then.
    /// </summary>
    public void Refresh()
    {
        _nickName.Value = My.nickName;
        OnChangeTier();
        OnChangeGuildInfo();
    }

    public SceneObject GetExpTransform() => _expTransform;

    SceneObject ICounterPage.GetCounter(int typeIndex) => _expTransform;

    public void PlayResourceAnimation(int type, string audio) => Director.audio.Play(audio, Object);

    public void ShowTooltip() => Director.ui.OpenUserInfos(UI2D_UserInfos.Page.PROFILE);

    protected override void OnEachFrame()
    {
        if (!isShow)
            return;
        if (mExpQueue.TryTake(out int gained))
            (mTrgExp, mTrgLevel, mChangeExp) = (gained, UserLevelHelper.GetLevel(gained), true);
        if (!mChangeExp)
            return;
        mCurExp = Math.Lerp(mCurExp, mTrgExp, float.Min(Stage.Clock.Delta * RES_CHANGE_SPEED, 1));
        if (double.Abs(mCurExp - mTrgExp) > EXP_EPSILON)
        {
            ShowExp(UserLevelHelper.GetLevel((int)mCurExp));
            return;
        }
        (mChangeExp, mCurExp) = (false, mTrgExp);
        if (mCurLevel != mTrgLevel)
            UI2D_LevelUpPopup.Announce(mCurLevel, mTrgLevel);
        ShowExp(mCurLevel = mTrgLevel);
    }

    void ShowExp(int level)
    {
        _level.Value = TextHelper.NumberText(level);
        _prgExp.Value = UserLevelHelper.GetExpFactor(level, (float)mCurExp);
        _prgExpUp.Value = level == mTrgLevel ? UserLevelHelper.GetExpFactor(level, mTrgExp) : 1;
    }

    void OnChangeExp(int prev, int now, bool levelUp) => mExpQueue.Add(now);

    void OnChangeGuildInfo()
    {
        _imgGuild.Apply(GuildHelper.GetGuildMark(My.guildEmblemID));
        _txtGuild.Value = GuildHelper.GetGuildName(My.guildName);
    }

    void OnChangeTier()
    {
        var tier = My.curTierData;
        _tierIcon.Apply(tier?.sid ?? "");
        _tierName.Value = TextHelper.NumberText(My.curTierInfo.tierPoint);
        _topRankBG.SetActive(tier is not null && DataHelper.IsTopmostTier(tier));
        _normalRankBG.SetActive(!_topRankBG.Active);
    }
}
