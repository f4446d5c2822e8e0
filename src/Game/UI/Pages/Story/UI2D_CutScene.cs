using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Plays a cutscene line by line: a speaker appears at one side and talks, and a click continues. A line may also change the
/// background, show a picture in the middle, play a sound or shake the screen.
/// </summary>
public sealed class UI2D_CutScene : UIPopupBase
{
    internal const string EndEvent = "aniEventEnd";
    const string BackgroundEvent = "bgChange";
    const string Opening = PageMotion.openSID, Closing = PageMotion.closeSID, Scaling = "scale";
    const string NoBackground = "none";
    const float ShakeAmount = 2.5f;

    /// <summary>The film's first cutscene, which lets the film continue while it fades.</summary>
    const uint FilmOpening = 107;

    static readonly string[] characterNames =
    [
        "master", "engineer", "gunner", "scholar", "merchant", "pilot", "pirate", "raider", "masterFar", "pilotFar", "pirateFar",
    ];

    static readonly string[] centerNames = ["time", "deck", "pirateWanted"];
    static readonly string[] effectNames = ["CommunicationRoom_eff", "alpha100_eff", "alpha50_eff", "EnemyShip_eff"];

    /// <summary>The left or the right side of the page, with the speaker and the speech bubble beside him.</summary>
    sealed record Side(SceneObject Anchor, Animator Speech, UIColorGroup Colors, Text Name, Text Words, Vector3 Scale);

    [Wired("bt_next")] Button mBtnNext = null!;
    [Wired("img_bg")] Image mImgBg = null!;
    [Wired("img_bg")] Animator mImgBgAnimator = null!;
    [Wired("img_bg")] ImageSetOld mImsBg = null!;
    [Wired("img_bg")] UIAniEventListener mAniEventListener = null!;
    List<UI2D_CutSceneCharacter> mCharacters = [];
    List<Animator> mCenterAnimators = [];
    List<SceneObject> mObjBgEffects = [];
    Side[] mSides = [];

    List<CutsceneData> mCutSceneDatas = [];
    int mCurrTalkIndex, mCurrPostionId;
    string? mPreCharacterResourceName;
    UI2D_CutSceneCharacter? mCurrCharacter;
    SceneObject? mBgEffectObj;
    Action? mEndAction;
    SceneTask? mShake;

    /// <summary>Whether the speaker has arrived.</summary>
    bool mIsNextCut;

    /// <summary>Whether the page is changing to the next line.</summary>
    bool mIsPlayCutCheck;

    /// <summary>Whether the cutscene ends when the speaker has left.</summary>
    bool mIsCutHide;

    /// <summary>The scene of the game in which the cutscene was started.</summary>
    OrvoC.Scenes mStartedIn;

    /// <summary>The id of the cutscene that is playing, or has played last.</summary>
    public uint currPlayId { get; private set; }

    /// <summary>Whether a click would continue now.</summary>
    public bool awaitsClick => isShow && !Director.sceneChanging && mIsNextCut && !mIsPlayCutCheck && mShake is null
        && Line is { sceneTriggerName: not (Opening or Scaling), centerImageDirectionType: not Opening };

    CutsceneData? Line => mCutSceneDatas.ElementAtOrDefault(mCurrTalkIndex);

    public override void Initialize()
    {
        base.Initialize();
        popOrder = 1;
        mSides = [FindSide("left", new Vector3(-1, 1, 1)), FindSide("right", Vector3.One)];
        mObjBgEffects = [.. effectNames.Select(name => GetUIObject(name)!)];
        mCenterAnimators = [.. centerNames.Select(name => GetUIComponent<Animator>(name)!)];
        mCenterAnimators.ForEach(center => center.Object.Get<UIAniEventListener>()!.SetEvent(EndEvent, OnCenterOpenAniEnd));
        mCharacters = [.. characterNames.Select(name => AddUIComponent<UI2D_CutSceneCharacter>(name)!)];
        mCharacters.ForEach(character => character.Init(OnCharacterOpenAniEnd, OnCharacterCloseAniEnd));
        mAniEventListener.SetEvent(EndEvent, OnBgEnd);
        mAniEventListener.SetEvent(BackgroundEvent, OnBgChange);
        AddListenerToButton(mBtnNext, OnNext);
    }

    Side FindSide(string side, Vector3 scale) => new(
        GetUIObject($"img_{side}Cha")!, GetUIComponent<Animator>($"{side}Area")!, GetUIComponent<UIColorGroup>($"{side}Area")!,
        GetUIComponent<Text>($"txt_{side}NameTxt")!, GetUIComponent<Text>($"txt_{side}Txt")!, scale);

    public override void InitView() => Object.SetActive(false);

    public override void Show()
    {
        base.Show();
        Director.ui.RemoveBackButton(this);
    }

    /// <summary>
    /// Ends the cutscene at once. Its end action runs whoever closes it, because somebody may be waiting for that.
    /// </summary>
    public override void Hide()
    {
        if (!isShow)
            return;
        mShake?.Stop();
        mCurrCharacter?.Hide();
        mCurrCharacter = null;
        mImgBg.Sprite = mImsBg[NoBackground];
        mBgEffectObj?.SetActive(false);
        base.Hide();
        RunEndAction();
    }

    public override bool ignoresBackKey => true;

    /// <summary>
    /// Plays a cutscene. It replaces the current one, whose end action is dropped. A cutscene without lines ends at once.
    /// </summary>
    public void PlayCutScene(uint id, Action? endAction)
    {
        mEndAction = null;
        Hide();
        (mEndAction, currPlayId, mStartedIn) = (endAction, id, Director.curSceneKey);
        (mCurrTalkIndex, mPreCharacterResourceName, mIsNextCut, mIsCutHide) = (0, null, true, false);
        mCutSceneDatas = CutsceneDataCollection.inst.Find(id) ?? [];
        if (Line is not { } first)
        {
            RunEndAction();
            return;
        }
        Show();
        PlayCut(first);
    }

    /// <summary>Ends the cutscene early, without its end action.</summary>
    public void SkipCut()
    {
        mEndAction = null;
        EndCut();
    }

    public void OnNext()
    {
        if (awaitsClick)
            PlayCutNext();
    }

    public void PlayCutNext()
    {
        mIsPlayCutCheck = true;
        mCurrTalkIndex++;
        if (Line is not { } line)
            EndCut();
        else if (mCurrCharacter is null || line.characterResourceName == mPreCharacterResourceName)
            PlayCut(line);
        else
            CloseTalk();
    }

    /// <summary>Continues to the next line. Motions of the page call this for lines that need no click.</summary>
    [ClipEvent]
    public void OnAutoNext() => PlayCutNext();

    /// <summary>
    /// Ends the cutscene when a scene change is queued. That may wait behind the cutscene's caller, and clicks are blocked then.
    /// </summary>
    protected override void OnEachFrame()
    {
        if (Director.curSceneKey != mStartedIn)
            Hide();
    }

    void PlayCut(CutsceneData line)
    {
        mIsPlayCutCheck = false;
        if (line.characterResourceName is { Length: > 0 } speaker)
            Speak(speaker, line);
        mPreCharacterResourceName = line.characterResourceName;
        if (line.audioResourceName is { Length: > 0 } sound)
            Director.audio.Play(sound, Vector3.Zero);
        if (line.sceneTriggerName is { Length: > 0 } background)
            mImgBgAnimator.SetTrigger(background);
        if (line.centerImageDirectionType is { Length: > 0 } center)
            mCenterAnimators.Find(picture => picture.Object.Name == line.centerImageResourceName)?.SetTrigger(center);
        if (currPlayId == FilmOpening && line.sceneTriggerName == Scaling)
            RunEndAction();
    }

    void Speak(string speaker, CutsceneData line)
    {
        if (speaker != mPreCharacterResourceName && mCharacters.Find(character => character.objName == speaker) is { } newcomer)
            BringIn(newcomer, line);
        if (mCurrCharacter is null)
            return;
        mCurrCharacter.SetFace(line.characterFaceType);
        if (line is { sidName.Length: > 0, sidDesc.Length: > 0 })
        {
            var side = mSides[mCurrPostionId];
            side.Name.Value = LocalHelper.GetText(line.sidName);
            side.Words.Value = LocalHelper.GetTextFormat(line.sidDesc, Director.my?.nickName);
            side.Colors.Apply(line.sideType == CUTSCENE_SIDE_TYPE.ENEMY ? 1 : 0);
        }
        if (line.cameraShakingTime <= 0)
            return;
        Director.cam.Shake(line.cameraShakingTime, ShakeAmount);
        mShake?.Stop();
        mShake = StartTask(Shake(line.cameraShakingTime));
    }

    void BringIn(UI2D_CutSceneCharacter character, CutsceneData line)
    {
        (mCurrCharacter, mCurrPostionId, mIsNextCut) = (character, (int)line.position, false);
        var side = mSides[mCurrPostionId];
        character.SetPosition(side.Anchor, side.Scale);
        character.AniStart(line.characterDerectionType);
        side.Speech.SetTrigger(Opening);
    }

    IEnumerator Shake(float seconds)
    {
        var (home, chance) = (Object.LocalPosition, GameContext.Of<RandomSource>());
        try
        {
            for (; seconds >= 0; seconds -= Stage.Clock.Delta)
            {
                Object.LocalPosition = home + chance.InSphere() * ShakeAmount;
                yield return null;
            }
        }
        finally
        {
            (Object.LocalPosition, mShake) = (home, null);
        }
    }

    void CloseTalk()
    {
        mIsPlayCutCheck = true;
        mCurrCharacter!.AniClose(Closing);
        mSides[mCurrPostionId].Speech.SetTrigger(Closing);
    }

    /// <summary>Ends the cutscene after the speaker has left.</summary>
    void EndCut()
    {
        mIsCutHide = true;
        if (mCurrCharacter is null)
            Hide();
        else
            CloseTalk();
    }

    /// <summary>Runs the end action. Its field is cleared first, because the action may start the next cutscene.</summary>
    void RunEndAction()
    {
        var action = mEndAction;
        mEndAction = null;
        action?.Invoke();
    }

    void OnCharacterOpenAniEnd() => mIsNextCut = true;

    void OnCharacterCloseAniEnd()
    {
        mCurrCharacter?.Hide();
        (mCurrCharacter, mIsNextCut) = (null, true);
        if (mIsCutHide)
            Hide();
        else
            PlayCut(Line!);
    }

    void OnCenterOpenAniEnd() => PlayCutNext();

    void OnBgEnd() => PlayCutNext();

    void OnBgChange()
    {
        if (Line is not { } line)
            return;
        Director.cam.ctrl.SetActive(true);
        mImgBg.Sprite = mImsBg[line.backgroundResourceName ?? NoBackground];
        if (line.backgroundEffectName is not { Length: > 0 } effect)
            return;
        mBgEffectObj?.SetActive(false);
        mBgEffectObj = mObjBgEffects.Find(candidate => candidate.Name == effect);
        mBgEffectObj?.SetActive(line.backgroundEffectOnOff == "on");
    }
}

/// <summary>The figure of one speaker. Its motion reports when he has appeared, and when he has left.</summary>
public sealed class UI2D_CutSceneCharacter : UIBase
{
    [Wired("face")] ImageSet mImgsFace = null!;
    Animator mAnimator = null!;
    Action? OnCharacterOpenAniEnd, OnCharacterCloseAniEnd;
    bool mAniCloseEnd;

    /// <summary>The name of the figure in the lines of the story.</summary>
    public string objName => Object.Name;

    public override void Initialize()
    {
        base.Initialize();
        mAnimator = Object.Get<Animator>()!;
        SetEventListener(UI2D_CutScene.EndEvent, OnAniEventEnd);
    }

    public void Init(Action openAction, Action closeAction)
    {
        Initialize();
        (OnCharacterOpenAniEnd, OnCharacterCloseAniEnd) = (openAction, closeAction);
    }

    public void SetFace(string? faceKey) => mImgsFace.Apply(faceKey ?? "normal");

    public void SetPosition(SceneObject parent, Vector3 localScale)
    {
        Object.SetParent(parent, keepWorldPlacement: false);
        Object.LocalScale = localScale;
    }

    public void AniStart(string? trigger)
    {
        Show();
        mAniCloseEnd = false;
        mAnimator.SetTrigger(trigger ?? PageMotion.openSID);
    }

    public void AniClose(string trigger)
    {
        mAniCloseEnd = true;
        mAnimator.SetTrigger(trigger);
    }

    void OnAniEventEnd() => (mAniCloseEnd ? OnCharacterCloseAniEnd : OnCharacterOpenAniEnd)?.Invoke();
}
