/*
 * Gives typed access to the client's tuning values, each fetched by number and not by name.
 * Initialize takes the properties that GetKeys returns, looks up each name in the StaticTable,
 * converts the text to the property's type and stores the result in the shared State. GetKeys
 * sorts by metadata token, which here follows the order of declaration, so the numbers must count
 * the properties from 1 without a gap or a repeat. Inserting, removing or moving a property shifts
 * all that follow it, and their numbers must then change as well.
 */
namespace Orvo.Game;

public static partial class SV
{
    /// <summary>
    /// The property's name is the key of its entry, so this exact spelling must also stand in the
    /// table; Initialize throws an InvalidDataException if FindData has no entry for it. As the
    /// first key it is stored at index 0 and read as number 1.
    /// </summary>
    public static float ReferenceResolutionWdith => Value<float>(1);
    public static float ReferenceResolutionHeight => Value<float>(2);
    public static float GamePlayTime => Value<float>(3);

    /// <summary>The remaining seconds from which the battle timer warns.</summary>
    public static float GamePlayTimeWarning => Value<float>(4);

    /// <summary>
    /// Only a missing entry stops the loading. An entry whose text is not a number loads as 0, so a
    /// typing error in the data shows up as a zero here and not as an exception.
    /// </summary>
    public static float MinimapDamageTime => Value<float>(5);
    public static float HqHpUIHoldTime => Value<float>(6);
    public static float HqHpUIReduceSpeed => Value<float>(7);
    public static float TooltipWidthType1 => Value<float>(8);
    public static float TooltipMarginType1 => Value<float>(9);
    public static float TooltipWidthType2 => Value<float>(10);
    public static float TooltipMarginType2 => Value<float>(11);
    public static float Audio3DVolumeMin => Value<float>(12);
    public static float Audio3DVolumeMax => Value<float>(13);

    /// <summary>How large a selected building pulses, and for how many seconds.</summary>
    public static float SelectedBuildingScale => Value<float>(14);
    public static float SelectedBuildingScaleTime => Value<float>(15);

    /// <summary>How fast a selected building bobs, in radians a second, and how high.</summary>
    public static float SelectedBuildingMoveSpeed => Value<float>(16);
    public static float SelectedBuildingMoveDistance => Value<float>(17);

    /// <summary>Seconds for which requests that can be batched are held back.</summary>
    public static long NetworkRequestDelayTime => Value<long>(18);

    /// <summary>Seconds between two requests for a top list.</summary>
    public static double NetworkTopRankerRequestWaitTime => Value<double>(19);

    /// <summary>How far a finger must move to begin a drag, in centimetres.</summary>
    public static float DragThresholdCM => Value<float>(20);

    /// <summary>
    /// Values are fetched from the State at each read, so a repeated Initialize reaches every
    /// caller that reads the property again. The drag distance differs: FollowScreen copies the
    /// converted threshold into Pointers, and that copy changes only when FollowScreen runs.
    /// </summary>
    public static float CameraTransitionDuration => Value<float>(21);
    public static float CameraDefaultTownDistance => Value<float>(22);
    public static float CameraDefaultBattleDistance => Value<float>(23);
    public static float CameraTownBoundaryFactor => Value<float>(24);
    public static float CameraBattleBoundaryFactor => Value<float>(25);
    /// <summary>
    /// The lower end of the range from which ui3DDistanceDelta is computed: with 10 here and 60 for
    /// CameraMaxDistance it would be 50. If this entry were missing, numbers 1 to 25 would already
    /// be loaded, but Initialize would throw before it reached FollowScreen.
    /// </summary>
    public static float CameraMinDistance => Value<float>(26);
    public static float CameraMaxDistance => Value<float>(27);
    public static float CameraBounceDistance => Value<float>(28);
    public static float CameraZoomSensitive => Value<float>(29);
    public static float CameraZoomDeceleration => Value<float>(30);
    public static float CameraSlideAcceleration => Value<float>(31);
    public static float WorldMapCamDefaultSize => Value<float>(32);
    public static float WorldMapCamBoundaryFactor => Value<float>(33);
    public static float WorldMapCamMinSize => Value<float>(34);
    public static float WorldMapCamMaxSize => Value<float>(35);
    public static float WorldMapCamBounceSize => Value<float>(36);
    public static float WorldMapCamZoomSensitive => Value<float>(37);
    public static float IntroCameraZoomingDistance => Value<float>(38);
    public static float IntroCameraZoomingDuration => Value<float>(39);
    public static float IntroWorldMapCamZoomingSize => Value<float>(40);
    public static float IntroWorldMapCamZoomingDuration => Value<float>(41);
    public static float EndingCameraTranslateDuration => Value<float>(42);
    public static float EndingDestructHQDelay => Value<float>(43);
    public static float EndingDestructDelay => Value<float>(44);

    /// <summary>Duration and strength of a camera shake, and the distance up to which it is felt.</summary>
    public static float CameraShakeTime => Value<float>(45);
    public static float CameraShakeAmount => Value<float>(46);
    public static float CameraShakeImpactRadius => Value<float>(47);

    /// <summary>
    /// Declared as int, so Initialize stores the result of AsInt. The type argument of Value must
    /// match the property's type, because Initialize chooses the conversion by the latter alone;
    /// change both together.
    /// </summary>
    public static int ComparePageRevisionFactor => Value<int>(48);
    public static float TributeShipMoveSlowlyTime => Value<float>(49);
    public static int uiShopScrollLeftNormal => Value<int>(50);
    public static int uiShopScrollRightNormal => Value<int>(51);
    public static int uiShopScrollTopNormal => Value<int>(52);
    public static int uiShopScrollXNormal => Value<int>(53);
    public static int uiShopScrollYNormal => Value<int>(54);
    public static int uiShopScrollLeftNotice => Value<int>(55);
    public static int uiShopScrollRightNotice => Value<int>(56);
    public static int uiShopScrollTopNotice => Value<int>(57);
    public static int uiShopScrollXNotice => Value<int>(58);
    public static int uiShopScrollYNotice => Value<int>(59);
    /// <summary>
    /// Subtracted from ui3DMaxScale to give ui3DScaleDelta, so 0.5 and 1.25 would give 0.75. That
    /// derived property has no entry in the table, which is why GetKeys leaves it out by name.
    /// </summary>
    public static float ui3DMinScale => Value<float>(60);
    public static float ui3DMaxScale => Value<float>(61);
    public static float HarvestableMinPercent => Value<float>(62);
    public static float BattleDisplayTime => Value<float>(63);

    /// <summary>The distance between the player's island and the enemy's in a battle.</summary>
    public static float DistanceBetweenIsland => Value<float>(64);

    /// <summary>
    /// These entries are separate from those that begin with Camera or WorldMapCam. Changing
    /// WorldCameraMinDistance or WorldCameraMaxDistance, for example, leaves ui3DDistanceDelta as
    /// it is.
    /// </summary>
    public static float WorldCameraTransitionDuration => Value<float>(65);
    public static float WorldCameraDefaultDistance => Value<float>(66);
    public static float WorldCameraBoundaryFactor => Value<float>(67);
    public static float WorldCameraMinDistance => Value<float>(68);
    public static float WorldCameraMaxDistance => Value<float>(69);
    public static float WorldCameraBounceDistance => Value<float>(70);
    public static float WorldCameraZoomSensitive => Value<float>(71);
    public static float WorldCameraZoomDeceleration => Value<float>(72);
    public static float WorldCameraSlideAcceleration => Value<float>(73);
    public static float WorldIntroCameraZoomingDistance => Value<float>(74);
    public static float WorldIntroCameraZoomingDuration => Value<float>(75);
    public static float WorldCameraLimitWidth => Value<float>(76);
    public static float WorldCameraLimitHeight => Value<float>(77);
    public static float WorldUpperPosYOffset => Value<float>(78);
    public static float WorldLowerPosYOffset => Value<float>(79);
    public static float WorldRotXOffset => Value<float>(80);
    public static float MissileEmitAng1 => Value<float>(81);
    public static float MissileEmitPow1 => Value<float>(82);
    public static float MissileEmitAng2 => Value<float>(83);
    public static float MissileEmitPow2 => Value<float>(84);
    public static float MissileMissVelocityMax => Value<float>(85);
    public static float MissileMissAccel => Value<float>(86);
    /// <summary>
    /// The last of the 87 keys, stored at index 86. A value appended below it takes number 88 and
    /// needs an entry of its own name in the table; no other number changes.
    /// </summary>
    public static float MissileMissTime => Value<float>(87);
}
