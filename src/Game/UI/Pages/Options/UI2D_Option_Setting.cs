using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Volumes and pictures, which are this device's, and the four kinds of notices, which the server keeps.</summary>
public sealed class UI2D_Option_Setting : OptionPanel
{
    const float mControlVal = 1;
    const float NoticeSeconds = 3;

    /// <summary>Two toggles of which only the one that would change something can be clicked.</summary>
    sealed class Switch(Toggle off, Toggle on)
    {
        public Toggle Off => off;
        public Toggle On => on;

        /// <summary>1 for on, else 0.</summary>
        public int Value
        {
            get;
            set => (field, on.IsInteractable, off.IsInteractable) = (value == 1 ? 1 : 0, value != 1, value == 1);
        }
    }

    [Wired("txt_bgSound")] Text mTxtBgSound = null!;
    [Wired("txt_effSound")] Text mTxtEffSound = null!;
    [Wired("tgl_graphicLow")] Toggle mTglGraphicLow = null!;
    [Wired("tgl_graphicHigh")] Toggle mTglGraphicHigh = null!;
    [Wired("nightPush")] SceneObject mObjNightPush = null!;
    [Wired("pushNotice")] SceneObject mObjPushNotice = null!;
    [Wired("txt_pushNotice")] Text mTxtPushNotice = null!;
    Switch mIngame = null!, mInvade = null!, mEvent = null!, mNight = null!;

    public override void Initialize()
    {
        base.Initialize();
        var audio = Director.audio;
        BindVolume("bt_bgSound", Options.BgSound, volume => audio.SetVolumeBGM(Options.BgSound = volume));
        BindVolume("bt_effSound", Options.EffectSound, volume => audio.SetEffectSoundVolume(Options.EffectSound = volume));
        (Options.Graphic == Options.On ? mTglGraphicHigh : mTglGraphicLow).On = true;
        WhenChosen(mTglGraphicLow, static () => Options.Graphic = Options.Off);
        WhenChosen(mTglGraphicHigh, static () => Options.Graphic = Options.On);
        mIngame = BindSwitch("tgl_inGamePushOff", "tgl_inGamePushOn", OnIngamePush);
        mInvade = BindSwitch("tgl_invadedPushOff", "tgl_invadedPushOn", null);
        mEvent = BindSwitch("tgl_eventPushOff", "tgl_eventPushOn", OnEventPush);
        mNight = BindSwitch("tgl_nightPushOff", "tgl_nightPushON", OnNightPush);
    }

    protected override void Refresh()
    {
        mObjPushNotice.SetActive(false);
        mTxtBgSound.Value = LocalHelper.GetText("UI_OPTION_TITLE_BGM");
        mTxtEffSound.Value = LocalHelper.GetText("UI_OPTION_TITLE_SFX");
    }

    /// <summary>Shows what the server has last confirmed.</summary>
    public void RefreshPush()
    {
        mObjNightPush.SetActive(PluginDevice.countryCode == "KR");
        Put(mIngame, Options.IngamePush);
        Put(mInvade, Options.InvadedPush);
        Put(mEvent, Options.EventPush);
        Put(mNight, Options.NightPush);
        FollowEvents();
    }

    void BindVolume(string name, float stored, Action<float> apply)
    {
        var slider = GetUIComponent<Slider>(name)!;
        slider.Value = stored * slider.Max;
        AddListenerToSlider(slider, value => apply(value / slider.Max));
        AddListenerToButton(GetUIComponent<Button>(name + "Up"), () => slider.Value += mControlVal);
        AddListenerToButton(GetUIComponent<Button>(name + "Down"), () => slider.Value -= mControlVal);
    }

    Switch BindSwitch(string off, string on, Action<bool>? changed)
    {
        var pair = new Switch(GetUIComponent<Toggle>(off)!, GetUIComponent<Toggle>(on)!);
        WhenChosen(pair.Off, () => Choose(0));
        WhenChosen(pair.On, () => Choose(1));
        return pair;

        void Choose(int value)
        {
            pair.Value = value;
            changed?.Invoke(value == 1);
            SendPushType();
        }
    }

    void WhenChosen(Toggle toggle, Action action) => AddListenerToToggle(toggle, isOn =>
    {
        if (isOn)
            action();
    });

    /// <summary>Sets a switch without telling the server.</summary>
    void Put(Switch pair, int value)
    {
        pair.Value = value;
        InvokeToggleWithoutAction(pair.On, value == 1);
        InvokeToggleWithoutAction(pair.Off, value != 1);
    }

    static void OnIngamePush(bool isOn)
    {
        if (!isOn)
            PluginNotification.CancelAlarmNotificationAll();
    }

    void OnEventPush(bool isOn)
    {
        if (!isOn && mObjNightPush.Active)
            Put(mNight, 0);
        FollowEvents();
        ShowPushNotice(isOn ? "ONETEXT_PUSH_EVENT_AGREE" : "ONETEXT_PUSH_EVENT_DISAGREE");
    }

    void OnNightPush(bool isOn)
    {
        FollowEvents();
        if (isOn || mEvent.Value == 1)
            ShowPushNotice(isOn ? "ONETEXT_PUSH_NIGHT_AGREE" : "ONETEXT_PUSH_NIGHT_DISAGREE");
    }

    /// <summary>Notices at night can only be allowed together with those of events.</summary>
    void FollowEvents() => mNight.On.IsInteractable = mNight.Value == 0 && mEvent.Value == 1;

    /// <summary>Each of the server's two values is made of two flags.</summary>
    void SendPushType() => Packet.Option.ReqOption.Send(
        (PUSH_ALARM_TYPE)(mEvent.Value << 1 | mNight.Value), (INGAME_ALARM_TYPE)(mInvade.Value << 1 | mIngame.Value), PCK_Push);

    static void PCK_Push(Packet.Option.AnsOption answer)
    {
        if (answer.result != RESULT_CODE.SUCCESS)
            return;
        Options.SetPushPrefs(answer.option.push, answer.option.ingame);
        HelpShiftManager.instance?.RefreshCampaignProperties();
    }

    /// <summary>Confirms a consent with its date, as the law of some countries wants it.</summary>
    void ShowPushNotice(string key)
    {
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
