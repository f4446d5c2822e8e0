using System.Collections;
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.GuildSupervisor.WarProcedure;
using static Orvo.Game.WarDisplay;

namespace Orvo.Game;

/// <summary>The map of a war: the islands of one side at a time, and a panel with the battles of the selected member.</summary>
public sealed partial class UI2D_GuildWarMain
{
    const int Min_BatchNum = 1;

    static readonly Vector3 side_arrow_mySide = Vector3.One, side_arrow_enemySide = new(-1, 1, 1);

    /// <summary>The positions of the islands, from the upper left corner of the grid.</summary>
    [Setting] Vector2[] _memberPosList = [], _enemyPosList = [];

    [Setting] float _changeSideDelay;

    [Wired] ScrollView _scroll = null!;
    [Wired] UIRect _scrollViewport = null!, _playerGrid = null!, _playerDefRecGrid = null!;
    [Wired] ToggleGroup _playerGroup = null!;
    [Wired] UI2D_GuildWarMain_Player _memberPrefab = null!, _enemyPrefab = null!;
    [Wired] UI2D_GuildWarMain_Record _playerRecordPrefab = null!;
    [Wired] Button _playerGridBtn = null!, _playerSearch = null!, _playerPrev = null!, _playerNext = null!, _changeSide = null!;
    [Wired] SceneObject _playerInfoPanel = null!, _playerAtkRecGrid = null!, _noAtkRec = null!, _noDefRec = null!;
    [Wired] SceneObject _changeSideImg = null!;
    [Wired] Text _playerName = null!;

    /// <summary>The islands on the map, by side.</summary>
    ItemList<UI2D_GuildWarMain_Player>[] mPlayerUIs = [];

    ItemList<UI2D_GuildWarMain_Record> mAttackRecords = null!, mDefenceRecords = null!;
    GuildSupervisor.GuildWarMemberInfo? mSelectedPlayer;
    bool mCurSideIsMine;

    /// <summary>The animation of the change to the other side, while it is running.</summary>
    SceneTask? mChangeSide;

    void InitializeMap()
    {
        AddListenerToButton(_changeSide, OnChangeSide);
        AddListenerToButton(_playerGridBtn, ReleasePlayer);
        AddListenerToButton(_playerSearch, ReconPlayer);
        AddListenerToButton(_playerPrev, SelPrevPlayer);
        AddListenerToButton(_playerNext, SelNextPlayer);
        mPlayerUIs = [new(_enemyPrefab, _playerGrid.Object), new(_memberPrefab, _playerGrid.Object)];
        mAttackRecords = new(_playerRecordPrefab, _playerAtkRecGrid);
        mDefenceRecords = new(_playerRecordPrefab, _playerDefRecGrid.Object);
    }

    void InitStage(bool mySide)
    {
        mChangeSide?.Stop();
        (mChangeSide, mCurSideIsMine) = (null, mySide);
        foreach (var side in mPlayerUIs)
            side.Clear();
        RestOnSide();
        _scroll.Changed?.Invoke(_scroll.NormalizedPosition);
        SetPlayers(mySide);
    }

    Vector2 GridPlace => _playerGrid.AnchoredPosition with { X = mCurSideIsMine ? _playerGrid.SizeDelta.X / 2 : 0 };

    void RestOnSide()
    {
        _playerGrid.AnchoredPosition = GridPlace;
        _changeSideImg.LocalScale = mCurSideIsMine ? side_arrow_mySide : side_arrow_enemySide;
    }

    /// <summary>Shows the islands of a side. They are laid out once for each war, and after that only updated.</summary>
    void SetPlayers(bool mySide)
    {
        var members = War.GetWarMembers(GetSideIndex(mySide));
        var islands = mPlayerUIs[GetSideIndex(mySide)];
        if (islands.Count > 0 && members.Contains(islands[0].info))
        {
            foreach (var island in islands.Shown)
                island.Refresh();
            return;
        }
        islands.Clear();
        var corner = _playerGrid.Size * new Vector2(-0.5f, 0.5f);
        foreach (var (member, place) in members.Zip(mySide ? _memberPosList : _enemyPosList))
            islands.Next().Show(_playerGroup, member, corner + place with { Y = -place.Y }, GrabPlayer);
    }

    void OnChangeSide()
    {
        ReleasePlayer();
        if (mChangeSide is not { IsDone: false })
            mChangeSide = StartTask(ChangeProc());
    }

    IEnumerator ChangeProc()
    {
        mCurSideIsMine = !mCurSideIsMine;
        SetPlayers(mCurSideIsMine);
        SetViewClan();
        var (start, target) = (_playerGrid.AnchoredPosition, GridPlace);
        for (float elapsed = 0; elapsed < _changeSideDelay;)
        {
            elapsed += Stage.Clock.Delta;
            _playerGrid.AnchoredPosition = Vector2.Lerp(start, target, MathF.Min(1, elapsed / _changeSideDelay));
            yield return null;
        }
        RestOnSide();
    }

    void GrabPlayer(GuildSupervisor.GuildWarMemberInfo member)
    {
        mSelectedPlayer = member;
        War.ReqPlayerInfo(member.uid, OnAnsPlayerInfo);
    }

    void OnAnsPlayerInfo(GuildSupervisor.GuildWarMemberHistory? history)
    {
        if (history is null || mSelectedPlayer is not { } member)
            return;
        _playerInfoPanel.SetActive(true);
        _playerName.Value = Text.WithoutTags(member.nickName);
        mAttackRecords.Clear();
        if (history.attHist is { } attack)
            mAttackRecords.Next().Show(member.uid, true, attack);
        mDefenceRecords.Clear();
        foreach (var defence in (history.defHist ?? []).OfType<GuildWarBattleHistoryInfo>())
            mDefenceRecords.Next().Show(member.uid, false, defence);
        _playerDefRecGrid.AnchoredPosition = Vector2.Zero;
        _noAtkRec.SetActive(mAttackRecords.Count == 0);
        _noDefRec.SetActive(mDefenceRecords.Count == 0);
        _playerPrev.IsInteractable = member.batchNum != Min_BatchNum;
        _playerNext.IsInteractable = member.batchNum != Constants.CLANWAR_ATTENDEE_COUNT;
        _playerSearch.Object.SetActive(War.CanBattleReconStep());
    }

    void SelPrevPlayer() => SelectNeighbour(-1);

    void SelNextPlayer() => SelectNeighbour(1);

    void SelectNeighbour(int step)
    {
        int? wanted = mSelectedPlayer?.batchNum + step;
        if (War.GetWarMembers(GetSideIndex(mCurSideIsMine)).FirstOrDefault(member => member.batchNum == wanted) is { } next)
            FocusPlayer(mCurSideIsMine, next.uid);
    }

    /// <summary>Scrolls a member's island to the middle, and selects it.</summary>
    void FocusPlayer(bool mySide, long uid)
    {
        if (mPlayerUIs[GetSideIndex(mySide)].Shown.FirstOrDefault(island => island.info.uid == uid) is not { } found)
            return;
        float hidden = MathF.Max(0, _playerGrid.Size.Y - _scrollViewport.Size.Y);
        _playerGrid.AnchoredPosition =
            _playerGrid.AnchoredPosition with { Y = float.Clamp(hidden / 2 - found.RTM.AnchoredPosition.Y, 0, hidden) };
        found.Select();
    }

    /// <summary>Opens the popup of the selected island, which decides whether the island can be attacked.</summary>
    void ReconPlayer()
    {
        if (War.CanBattleReconStep() && mSelectedPlayer is { } member)
            Director.ui.GetUI<UI2D_Match>("ui_match")?.Show(OrvoC.BattleType.ClanWar, false, member.uid, "", null);
    }

    void ReleasePlayer()
    {
        mSelectedPlayer = null;
        _playerGroup.Chosen?.On = false;
        _playerInfoPanel.SetActive(false);
    }
}

/// <summary>A member's island on the map of a war. The more stars were won on it, the more damaged it looks.</summary>
public sealed class UI2D_GuildWarMain_Player : Component
{
    [Wired] Toggle _body = null!;
    [Wired] ImageSet _image = null!;
    [Wired] ImageSet[] _stars = [];
    [Wired] Text _name = null!, _level = null!, _attackedMsg = null!;
    [Wired] SceneObject _attacked = null!;

    public UIRect RTM => Object.Get<UIRect>()!;
    public GuildSupervisor.GuildWarMemberInfo info { get; private set; } = null!;

    public void Show(
        ToggleGroup group, GuildSupervisor.GuildWarMemberInfo member, Vector2 position,
        Action<GuildSupervisor.GuildWarMemberInfo> onClick)
    {
        (info, RTM.AnchoredPosition) = (member, position);
        (_level.Value, _name.Value) = ($"Lv. {member.lv}", $"{member.batchNum}. {Text.WithoutTags(member.nickName)}");
        Refresh();
        _body.Group = group;
        _body.On = false;
        _body.Changed = on =>
        {
            if (on)
                onClick(member);
        };
    }

    public void Refresh()
    {
        _image.Apply(info.lostStar);
        ShowStars(_stars, info.lostStar);
        _attacked.SetActive(info.isAttacked);
        if (info.isAttacked)
            _attackedMsg.Value = LocalHelper.GetTextFormat("GUILDWAR_UI_DESC_ATTACKED", Text.WithoutTags(info.attackerNick));
    }

    public void Select() => _body.On = true;
}

/// <summary>
/// One battle of a war, with the state in which it left the island. The battles on the selected island can be watched.
/// </summary>
public sealed class UI2D_GuildWarMain_Record : UIBase
{
    [Wired] Text _name = null!, _destruct = null!;
    [Wired] ImageSet[] _stars = [];
    [Wired] Button _replay = null!;

    long mTargetUID;
    GuildWarBattleHistoryInfo mInfo;
    bool mReplayable;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_replay, OnReplay);
    }

    public void Show(long targetUID, bool isAttackLog, GuildWarBattleHistoryInfo info)
    {
        Show();
        (mTargetUID, mInfo, mReplayable) = (targetUID, info, !isAttackLog);
        _name.Value = Text.WithoutTags(isAttackLog ? info.nick : info.attNick);
        ShowStars(_stars, info.preStar + info.star);
        _destruct.Value = Percent(BattleRules.RuinPercent(info.destorydBdPreCnt + info.destorydBdCnt, info.bdCnt));
        _replay.Object.SetActive(mReplayable);
    }

    /// <summary>Whether the replay belongs to this version. Another version would simulate the battle differently.</summary>
    public bool IsReplayable() =>
        mReplayable && mInfo.replayVer != -1 && mInfo.replayVer == Kernel.version.replayVersion
        && !string.IsNullOrEmpty(mInfo.replayPath);

    void OnReplay()
    {
        if (!IsReplayable())
        {
            SystemUI.Tell("GAMEPOPUP_ACTIONRECORD_TITLE_LOADINGERROR", "GAMEPOPUP_ACTIONRECORD_DESC_LOADINGERROR", null);
            return;
        }
        Director.ChangeScene(OrvoC.Scenes.Replay, release: true, new ReplaySceneParam
        {
            replaySession = mInfo.battleSessionKey, from = OrvoC.ReplayFrom.ClanWar, targetUID = mTargetUID,
        });
    }
}
