using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The player's level, name, battle record, guild, deck, seasons and running buffs.</summary>
public sealed class UI2D_UserProfile : UIBase
{
    [Wired] Text _txtLevel = null!, _txtNickname = null!, _txtUID = null!, _txtChangeNick = null!;
    [Wired] Text _txtCurExp = null!, _txtMaxExp = null!, _txtClanName = null!, _txtClanGrade = null!;
    [Wired] Text _txtAtkWin = null!, _txtAtkTotal = null!, _txtDefWin = null!, _txtDefTotal = null!;
    [Wired] Button _btnChangeNick = null!;
    [Wired] Slider _prgExp = null!, _prgExpUp = null!;
    [Wired] IconSet _iconMark = null!;
    [Wired] SceneObject _objDeckInfo = null!, _objTierInfo = null!, _objBuffInfo = null!;
    [Wired] UIPS_ArmsCard _psArmsCard = null!;
    [Wired] UIPS_TierCard _psTierCard = null!;
    [Wired] UIPS_PlayerBuffInfo _presetBuffInfo = null!;
    ItemList<UIPS_ArmsCard> mArmsCards = null!;
    ItemList<UIPS_TierCard> mTierCards = null!;
    ItemList<UIPS_PlayerBuffInfo> mBuffInfos = null!;

    static MyPlayer My => Director.my!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnChangeNick, OnNickName);
        mArmsCards = new(_psArmsCard, _objDeckInfo);
        mTierCards = new(_psTierCard, _objTierInfo);
        mBuffInfos = new(_presetBuffInfo, _objBuffInfo);
    }

    public override void Show()
    {
        if (!isShow)
            My.onChangeExp += OnChangeExp; // a building that is completed meanwhile brings experience
        base.Show();
        mArmsCards.Clear();
        mTierCards.Clear();
        mBuffInfos.Clear();
        SetUserInfo();
        SetNicknameInfo();
        SetScore(_txtAtkWin, _txtAtkTotal, My.attackkWin, My.attackLose);
        SetScore(_txtDefWin, _txtDefTotal, My.defenceWin, My.defenceLose);
        SetGuild();
        foreach (var arms in My.Get_ArmsInfoFromDeckIncludeEmpty())
            mArmsCards.Next().Show(arms, true);
        Director.ranking.ReqSeasonRankInfo((_, _) => SetTierInfo());
        foreach (var buff in Director.userEvent.buffInfos.Where(static buff => buff.isPeriod))
            mBuffInfos.Next().Show(buff);
    }

    public override void Hide()
    {
        if (isShow)
            My.onChangeExp -= OnChangeExp;
        base.Hide();
    }

    void OnChangeExp(int prev, int now, bool levelUp) => SetUserInfo();

    void SetUserInfo()
    {
        var (min, max) = (UserLevelHelper.GetMinTotExp(My.level), UserLevelHelper.GetMaxTotExp(My.level));
        _txtLevel.Value = TextHelper.NumberText(My.level);
        _txtUID.Value = My.uid.ToString();
        _prgExp.Value = _prgExpUp.Value = UserLevelHelper.GetExpFactor(My.level, My.exp);
        bool isHighest = max < 0;
        _txtCurExp.Value = isHighest ? LocalHelper.GetText("COMMON_MAX") : TextHelper.NumberText(My.exp - min);
        _txtMaxExp.Value = isHighest ? "" : $" / {TextHelper.NumberText(max - min)}";
    }

    void SetNicknameInfo()
    {
        bool canChange = My.nickMode != 0;
        _txtNickname.Value = Text.WithoutTags(My.nickName);
        _txtChangeNick.Value = canChange
            ? LocalHelper.GetTextFormat("UI_OPTION_DESC_NICKNAMENOTICE", My.nickMode)
            : LocalHelper.GetText("UI_NICKNAME_DESC_UNCHANGEABLE");
        _btnChangeNick.Object.SetActive(canChange);
    }

    static void SetScore(Text won, Text all, int wins, int losses)
    {
        int total = wins + losses;
        string rate = TextHelper.NumberText(total == 0 ? 0 : (float)wins / total * 100);
        won.Value = TextHelper.NumberText(wins);
        all.Value = $" / {TextHelper.NumberText(total)} ({LocalHelper.GetTextFormat("COMMON_PERCENT", rate)})";
    }

    void SetGuild()
    {
        var guild = My.guildInfo;
        var grade = guild is null ? null : DataHelper.GetGuildMemberPowerData((uint)guild.GetMyGrade());
        _iconMark.Apply(GuildHelper.GetGuildMark(guild?.emblemID ?? 0));
        _txtClanName.Value = Text.WithoutTags(GuildHelper.GetGuildName(guild?.name));
        _txtClanGrade.Value = LocalHelper.GetText(grade?.nameKey);
        _txtClanGrade.Object.SetActive(grade is not null);
    }

    void SetTierInfo()
    {
        var ranking = Director.ranking;
        mTierCards.Clear();
        if (!isShow || ranking.curSeasonInfo.openTime < 1 || ranking.curSeasonRankInfo is not { } current)
            return;
        string title = ranking.isOffSeason && ranking.prevSeasonRankInfo is not null
            ? LocalHelper.GetText("UI_LEADERBOARD_TITLE_CLOSE_SEASON")
            : LocalHelper.GetTextFormat("UI_LEADERBOARD_TITLE_CURRENT_SEASON", ranking.curSeasonInfo.name);
        AddTierCard(current, title, isPreSeason: false);
        if (ranking.prevSeasonRankInfo is { } previous)
            AddTierCard(previous, LocalHelper.GetText("UI_LEADERBOARD_TITLE_PREVIOUS_SEASON"), isPreSeason: true);
    }

    void AddTierCard(SeasonRankInfo season, string title, bool isPreSeason)
    {
        var tier = DataHelper.GetTierData(season.tierPoint);
        int reward = isPreSeason && season.canBeRewarded ? tier.rankSeasonTierRewardValue : 0;
        mTierCards.Next().Show(new(isPreSeason, title, season.tierPoint, (int)season.rank, reward, tier));
    }

    void OnNickName() => Director.ui.GetUI<UI2D_Nickname>("ui_nickname")?.Show(ChangeNicknameComplete);

    void ChangeNicknameComplete()
    {
        SetNicknameInfo();
        Director.ui.IsLoaded<UI2D_User>("ui_user")?.Refresh(); // without showing it: this page also opens on the sea chart
    }
}
