using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Flies the loot into the storage buildings when the player returns, or closes the page to which the battle's result led.
/// It is only visual: the loot was booked with its battle.
/// </summary>
public sealed partial class TownScene
{
    /// <summary>Seconds between the flights of two resources.</summary>
    const float UnloadPause = 0.5f;

    IEnumerator UnloadLoot()
    {
        int own = entry;
        do
            yield return null; // such a page opens later in this frame
        while (Director.ui.hasPopup && own == entry);
        if (own != entry)
            yield break;
        int[] loot = My.TakeCargo();
        for (int type = 0; type < ResHelper.MAX_RES && own == entry; type++)
        {
            if (loot[type] < 1 || LargestStore(type) is not { } store)
                continue;
            Director.PlayTask(Unload(type, loot[type], store));
            yield return Wait.Seconds(UnloadPause);
        }
    }

    static BuildingActor? LargestStore(int type) => Town.buildingCtrls
        .Where(static ctrl => ctrl.info.level > 0)
        .MaxBy(ctrl => ResHelper.GetArrayValueSafe(ctrl.info.data.storageResource, type))?.actor;

    /// <summary>
    /// Lets the icons of one resource fly to a storage building. They fly on the screen, so their target there follows the
    /// building while the camera comes down.
    /// </summary>
    static IEnumerator Unload(int type, int amount, BuildingActor store)
    {
        var target = ObjectHelper.CreateObject(Director.canvas2DTM, "LootTarget");
        var harbour = Director.ui.GetUI("ui_townMain")?.GetUIObject("btnBattle") ?? target;
        Director.resObj.Fire(
            ResObjectManager.Type.Res, type, OrvoC.CoordSpace.UI, harbour.Position, target, amount, (_, sound) =>
            {
                Director.audio.Play(sound, target);
                if (store.Exists())
                    store.PlayAppearAni();
            });
        float lasts = Constants.RESOURCE_FX_BURST_DURATION + 2 * Constants.RESOURCE_FX_MOVE_DURATION;
        for (float time = 0; time < lasts; time += Stage.Current.Clock.Delta)
        {
            if (store.Exists())
                target.Position = Director.cam.WorldToUI(store.position);
            yield return null;
        }
        target.Destroy();
    }
}
