using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Sound volumes and picture quality, which belong to this device, and the four kinds of notifications, which the server stores.
/// </summary>
public sealed class UI2D_Option_Setting : OptionPanel
{
    public enum ShowPushNoticeType { EventOn, EventOff, NightOn, NightOff }

    const float mControlVal = 1;
    const float NoticeSeconds = 3;

    [Wired("bt_bgSound")] Slider mSliderBgSound = null!;
    [Wired("txt_bgSound")] Text mTxtBgSound = null!;
    [Wired("bt_bgSoundUp")] Button mBtnBgSoundUp = null!;
    [Wired("bt_bgSoundDown")] Button mBtnBgSoundDown = null!;
    [Wired("bt_effSound")] Slider mSliderEffSound = null!;
    [Wired("txt_effSound")] Text mTxtEffSound = null!;
    [Wired("bt_effSoundUp")] Button mBtnEffSoundUp = null!;
    [Wired("bt_effSoundDown")] Button mBtnEffSoundDown = null!;
    [Wired("tgl_graphicLow")] Toggle mTglGraphicLow = null!;
    [Wired("tgl_graphicHigh")] Toggle mTglGraphicHigh = null!;
    [Wired("tgl_inGamePushOff")] Toggle mTglIngamePushOff = null!;
    [Wired("tgl_inGamePushOn")] Toggle mTglIngamePushOn = null!;
    [Wired("tgl_invadedPushOff")] Toggle mTglInvadePushOff = null!;
    [Wired("tgl_invadedPushOn")] Toggle mTglInvadePushOn = null!;
    [Wired("tgl_eventPushOff")] Toggle mTglEventPushOff = null!;
    [Wired("tgl_eventPushOn")] Toggle mTglEventPushOn = null!;
    [Wired("tgl_nightPushOff")] Toggle mTglNightPushOff = null!;
    [Wired("tgl_nightPushON")] Toggle mTglNightpushON = null!;
    [Wired("nightPush")] SceneObject mObjNightPush = null!;
    [Wired("pushNotice")] SceneObject mObjPushNotice = null!;
    [Wired("txt_pushNotice")] Text mTxtPushNotice = null!;

    /// <summary>The four notification switches as the page shows them: 1 for on, 0 for off.</summary>
    int mPushOnOffId, mInvadePushOnOffId, mEventPushOnOffId, mNightPushOnOffId;

    // The server stores two values, each with two switches as its bits.
    PUSH_ALARM_TYPE mSelectEventType => (PUSH_ALARM_TYPE)(mEventPushOnOffId << 1 | mNightPushOnOffId);
    INGAME_ALARM_TYPE mSelectInGameType => (INGAME_ALARM_TYPE)(mInvadePushOnOffId << 1 | mPushOnOffId);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToSlider(mSliderBgSound, OnSliderBgSound);
        AddListenerToSlider(mSliderEffSound, OnSliderEffSound);
        AddListenerToButton(mBtnBgSoundUp, OnBGSoundUp);
        AddListenerToButton(mBtnBgSoundDown, OnBGSoundDown);
        AddListenerToButton(mBtnEffSoundUp, OnEffSoundUp);
        AddListenerToButton(mBtnEffSoundDown, OnEffSoundDown);
        WhenChosen(mTglGraphicLow, OnGraphicLow);
        WhenChosen(mTglGraphicHigh, OnGraphicHigh);
        WhenChosen(mTglIngamePushOff, OnPushOff);
        WhenChosen(mTglIngamePushOn, OnPushOn);
        WhenChosen(mTglInvadePushOff, OnInvadePushOff);
        WhenChosen(mTglInvadePushOn, OnInvadePushOn);
        WhenChosen(mTglEventPushOff, OnEventPushOff);
        WhenChosen(mTglEventPushOn, OnEventPushOn);
        WhenChosen(mTglNightPushOff, OnNightPushOff);
        WhenChosen(mTglNightpushON, OnNightPushOn);
        LoadDataSetting();
    }

    protected override void Refresh()
    {
        mObjPushNotice.SetActive(false);
        mTxtBgSound.Value = LocalHelper.GetText("UI_OPTION_TITLE_BGM");
        mTxtEffSound.Value = LocalHelper.GetText("UI_OPTION_TITLE_SFX");
    }

    /// <summary>Shows the notification switches as the server last confirmed them.</summary>
    public void RefreshPush()
    {
        mObjNightPush.SetActive(PluginDevice.countryCode == "KR");
        (mPushOnOffId, mInvadePushOnOffId) = (Bit(Options.IngamePush), Bit(Options.InvadedPush));
        (mEventPushOnOffId, mNightPushOnOffId) = (Bit(Options.EventPush), Bit(Options.NightPush));
        ShowSwitches();

        static int Bit(int stored) => stored == Options.On ? Options.On : Options.Off;
    }

    void LoadDataSetting()
    {
        mSliderBgSound.Value = Options.BgSound * mSliderBgSound.Max;
        mSliderEffSound.Value = Options.EffectSound * mSliderEffSound.Max;
        (Options.Graphic == Options.On ? mTglGraphicHigh : mTglGraphicLow).On = true;
    }

    void OnSliderBgSound(float value) => Director.audio.SetVolumeBGM(Options.BgSound = value / mSliderBgSound.Max);

    void OnSliderEffSound(float value) => Director.audio.SetEffectSoundVolume(Options.EffectSound = value / mSliderEffSound.Max);

    void OnBGSoundUp() => mSliderBgSound.Value += mControlVal;

    void OnBGSoundDown() => mSliderBgSound.Value -= mControlVal;

    void OnEffSoundUp() => mSliderEffSound.Value += mControlVal;

    void OnEffSoundDown() => mSliderEffSound.Value -= mControlVal;

    static void OnGraphicLow() => Options.Graphic = Options.Off;

    static void OnGraphicHigh() => Options.Graphic = Options.On;

    void OnPushOn() => Switch(out mPushOnOffId, Options.On);

    void OnPushOff()
    {
        Switch(out mPushOnOffId, Options.Off);
        PluginNotification.CancelAlarmNotificationAll();
    }

    void OnInvadePushOn() => Switch(out mInvadePushOnOffId, Options.On);

    void OnInvadePushOff() => Switch(out mInvadePushOnOffId, Options.Off);

    void OnEventPushOn()
    {
        Switch(out mEventPushOnOffId, Options.On);
        ShowPushNotice(ShowPushNoticeType.EventOn);
    }

    void OnEventPushOff()
    {
        if (mObjNightPush.Active)
            mNightPushOnOffId = Options.Off;
        Switch(out mEventPushOnOffId, Options.Off);
        ShowPushNotice(ShowPushNoticeType.EventOff);
    }

    void OnNightPushOn()
    {
        Switch(out mNightPushOnOffId, Options.On);
        ShowPushNotice(ShowPushNoticeType.NightOn);
    }

    void OnNightPushOff()
    {
        Switch(out mNightPushOnOffId, Options.Off);
        if (mEventPushOnOffId == Options.On)
            ShowPushNotice(ShowPushNoticeType.NightOff);
    }

    void Switch(out int which, int value)
    {
        which = value;
        ShowSwitches();
        SendPushType();
    }

    /// <summary>
    /// Updates the switches. Only a toggle that would change something can be clicked; night notifications need those of events.
    /// </summary>
    void ShowSwitches()
    {
        ShowPair(mTglIngamePushOff, mTglIngamePushOn, mPushOnOffId);
        ShowPair(mTglInvadePushOff, mTglInvadePushOn, mInvadePushOnOffId);
        ShowPair(mTglEventPushOff, mTglEventPushOn, mEventPushOnOffId);
        ShowPair(mTglNightPushOff, mTglNightpushON, mNightPushOnOffId);
        mTglNightpushON.IsInteractable &= mEventPushOnOffId == Options.On;

        void ShowPair(Toggle off, Toggle on, int value)
        {
            bool isOn = value == Options.On;
            InvokeToggleWithoutAction(on, isOn);
            InvokeToggleWithoutAction(off, !isOn);
            (on.IsInteractable, off.IsInteractable) = (!isOn, isOn);
        }
    }

    void WhenChosen(Toggle toggle, Action action) => AddListenerToToggle(toggle, isOn =>
    {
        if (isOn)
            action();
    });

    void SendPushType() => Packet.Option.ReqOption.Send(mSelectEventType, mSelectInGameType, PCK_Push);

    static void PCK_Push(Packet.Option.AnsOption answer)
    {
        if (answer.result != RESULT_CODE.SUCCESS)
            return;
        Options.SetPushPrefs(answer.option.push, answer.option.ingame);
        HelpShiftManager.instance?.RefreshCampaignProperties();
    }

    /// <summary>Confirms a consent with its date, as the law of some countries requires.</summary>
    void ShowPushNotice(ShowPushNoticeType type)
    {
        string key = type switch
        {
            ShowPushNoticeType.EventOn => "ONETEXT_PUSH_EVENT_AGREE",
            ShowPushNoticeType.EventOff => "ONETEXT_PUSH_EVENT_DISAGREE",
            ShowPushNoticeType.NightOn => "ONETEXT_PUSH_NIGHT_AGREE",
            _ => "ONETEXT_PUSH_NIGHT_DISAGREE",
        };
        StopTasks();
        StartTask(Notice());

        IEnumerator Notice()
        {
            mTxtPushNotice.Value = $"{LocalHelper.GetText(key)} ({NetTimer.NowDateTime():yyyy-MM-dd})";
            mObjPushNotice.SetActive(true);
            yield return Wait.Seconds(NoticeSeconds);
            mObjPushNotice.SetActive(false);
        }
    }
}
