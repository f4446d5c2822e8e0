namespace Orvo.Game;

/// <summary>The actions on a battle of the history: watching, sharing and avenging it.</summary>
public static class BattleRecordDeeds
{
    const int NoReplay = -1;

    static MyPlayer My => Director.my!;

    /// <summary>The keys of the battles that were shared with the guild.</summary>
    public static NoticeRecorder Shared =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.ReplayBskRecorder>(PlayerPrefsManager.replayBsk);

    extension(BattleRecord record)
    {
        /// <summary>Whether a defence was successful: the attacker has won no star.</summary>
        public bool IsHeldOff => record.star == 0;

        public string DefenceTitle => LocalHelper.GetText(
            record.IsHeldOff ? "UI_ACTIONRECORD_TITLE_DEFENCE_SUCCESS" : "UI_ACTIONRECORD_TITLE_DEFENCE_FAIL");

        /// <summary>Whether the replay belongs to this version. Another version would simulate the battle differently.</summary>
        public bool IsReplayable() => record.rep_ver != NoReplay && record.rep_ver == Kernel.version.replayVersion;

        public bool IsShareable() => record.IsReplayable() && My.joinedGuild && !Shared.IsContained(record.bsk);

        public bool IsRevengable() => record is { att: PK.BATTLE_RECORD_TYPE_DEFENSE, rvg: < 1 };

        public void Watch() => Director.ChangeScene(
            OrvoC.Scenes.Replay, release: true,
            new ReplaySceneParam { replaySession = record.bsk, pid = (uint)My.uid, viewCount = record.rep_view });

        public void Share(Action onShared) => Director.ui.GetUI<UI2D_InputFieldPopup>("ui_inputFieldPopup")?.Show(
            new(My.uid, record.rep_ver, record.bsk, record.t_n, record.guildName, record.guildEmblemID, record.star, record.att),
            onShared);

        public void Avenge() =>
            Director.ui.GetUI<UI2D_Match>("ui_match")?.Show(OrvoC.BattleType.Revenge, false, record.t_uid, record.bsk, null);

        /// <summary>Shows the stars that the attacker has won. In a defence they have the enemy's colour.</summary>
        public void ShowStars(params ReadOnlySpan<ImageSet> stars)
        {
            int lit = record.att == PK.BATTLE_RECORD_TYPE_DEFENSE ? 2 : 1;
            for (int i = 0; i < stars.Length; i++)
                stars[i].Apply(i < record.star ? lit : 0);
        }
    }
}
