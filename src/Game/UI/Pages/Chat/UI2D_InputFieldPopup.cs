using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Asks for a message to go with a battle, and shares both with the guild.</summary>
public sealed class UI2D_InputFieldPopup : UIPopupBase
{
    /// <summary>The data of the battle for the guild's chat.</summary>
    public readonly record struct ShareInfo(
        long pid, int reqVer, string bsk, string enemyName, string enemyGuildName, uint enemyGuildEmblem, int star, string att);

    [Wired] InputField _inputField = null!;
    [Wired] Button _btnCancel = null!, _btnConfirm = null!;
    ShareInfo mShareInfo;
    Action? mRefreshBattleRecordItem;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToInput(_inputField, CheckDesc);
        AddListenerToButton(_btnCancel, Hide);
        AddListenerToButton(_btnConfirm, ShareBattleLog);
        LetEnterPress(_btnConfirm, _inputField);
    }

    /// <summary>Opens the popup for a battle.</summary>
    /// <param name="shareInfo">The battle to share.</param>
    /// <param name="action">Called when the battle was shared.</param>
    public void Show(ShareInfo shareInfo, Action? action)
    {
        base.Show();
        (mShareInfo, mRefreshBattleRecordItem, _inputField.Text) = (shareInfo, action, "");
    }

    void CheckDesc(string input) => _inputField.Text = ProhibitedWordFilter.ReplaceFilter(OrvoC.TextFilterType.Chat, input);

    /// <summary>Shares the battle. It can be shared only once, so it counts as shared only if it could be sent.</summary>
    void ShareBattleLog()
    {
        var info = mShareInfo;
        if (!Director.clientNet.SendGuildChatMessage(
            ChatHelper.WithoutSysTag(_inputField.Text), info.pid, info.reqVer, info.bsk, info.enemyName, info.enemyGuildName,
            info.enemyGuildEmblem, info.star, info.att))
        {
            UI2D_Chatting.TellOfNoChannel();
            return;
        }
        RefreshReplayBskRecorder();
        Director.ui.Alarm(LocalHelper.GetText("GUILD_ONETEXT_SHARE_VIDEO_COMPLETED"), psuhSysMsg: true);
        Hide();
    }

    void RefreshReplayBskRecorder()
    {
        BattleRecordDeeds.Shared.AddRecord(mShareInfo.bsk);
        mRefreshBattleRecordItem?.Invoke();
        mRefreshBattleRecordItem = null;
    }
}
