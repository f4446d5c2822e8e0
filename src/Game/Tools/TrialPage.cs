/*
 * Overlays a test battle with either damage figures or a single card. Begin resets the page and
 * asks for the battle; the frame callback waits until it is being played, calls Attach once, then
 * refreshes the chosen element and hides the page when play is over. Damage reaches the page
 * through the HP events of the defending buildings.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Shows elements of the interface that no real battle uses, during a test battle against the player's own town.
/// </summary>
public sealed class TrialPage : UIBase
{
    public enum Extra { DamageFigures, FixedCard }

    [Wired] DamagePrinter _printer = null!;
    [Wired] UI2D_Battle_Slot_N _card = null!;
    Extra extra;
    /// <summary>
    /// Tells a battle that is still loading from one that is over, as neither is being played.
    /// </summary>
    bool hasBegun;
    float totalDamage;

    static BattleSupervisor Battle => Director.battle;

    public override void Initialize()
    {
        base.Initialize();
        _card.Initialize();
    }

    public void Begin(Extra wanted)
    {
        (extra, hasBegun, totalDamage) = (wanted, false, 0);
        _printer.Object.SetActive(false);
        _card.Object.SetActive(false);
        _card.isShow = false;
        Show();
        Workshop.StartTrial(Director.my!);
    }

    protected override void OnEachFrame()
    {
        if (Director.curSceneKey != OrvoC.Scenes.Battle || !Battle.isPlaying)
        {
            if (hasBegun || Director.curSceneKey == OrvoC.Scenes.Title)
                Hide();
            return;
        }
        if (!hasBegun)
            Attach();
        if (extra == Extra.DamageFigures)
        {
            // At least one second is given, so the division in DPSInfo never meets zero: 50 damage
            // after 0.4 s shows as 50 per second.
            _printer.DPSInfo(MathF.Round(totalDamage), MathF.Max(1, MathF.Floor(Battle.totalPlayTime)));
            return;
        }
        _card.OnChangeBP(Battle.GetProc(0).battlePoint);
        _card.DoUpdate(Stage.Clock.Delta);
    }

    void Attach()
    {
        hasBegun = true;
        Object.MoveToFront();
        if (extra == Extra.FixedCard)
        {
            var own = Battle.GetProc(0);
            // The first filled place of the deck, or null if there is none.
            _card.Show(own.armsStats.OfType<BattleArmsStat>().FirstOrDefault(), own.battlePoint);
            return;
        }
        _printer.Object.SetActive(true);
        foreach (var building in Battle.defenseTeamBuildings)
            building.onChangeHP += OnChangeHP;
    }

    void OnChangeHP(Actor building, bool bySelf)
    {
        // Repairs and unchanged values are left out, as is everything while the page is hidden,
        // since the handlers stay attached.
        if (!isShow || building.hp >= building.preHP)
            return;
        // Summed unrounded: three hits of 0.4 show as 0 each, but the total of 1.2 shows as 1.
        totalDamage += building.preHP - building.hp;
        _printer.Damage(building.position, MathF.Round(building.preHP - building.hp));
    }
}
