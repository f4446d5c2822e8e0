using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet;

namespace Orvo.Game;

/// <summary>
/// Starts a battle in two requests: a search for an opponent, then the start. A search's callback gets every answer, also a
/// refusal; a start's callback gets null if no battle follows.
/// </summary>
public sealed partial class WorldSupervisor
{
    /// <summary>A search is shown for at least this many seconds.</summary>
    public const float search_delay = 1;

    /// <summary>Cached answers by revenge key, so that viewing the same enemy again needs no request.</summary>
    readonly Dictionary<string, InvadePVP.AnsMatch> mCachedRevenges = [];

    bool mSearching;
    int mSearchCost;

    static double Now => Stage.Current.Clock.Time;

    /// <summary>
    /// Searches for an opponent to raid. The callback gets null at once if the player lacks the gold and gems may not replace it.
    /// </summary>
    public void ReqPVPMatch(bool cash, Action<InvadePVP.AnsMatch?>? onPVP)
    {
        if (!BeginSearch(My.GetLevelData().searchCost))
            return;
        int lack = My.GetLackResource(RESOURCE_TYPE.GOLD, mSearchCost);
        if (cash)
        {
            var price = new Money(gold: My.GetResource(RESOURCE_TYPE.GOLD), cash: ResHelper.GetRequiredGem([lack, 0, 0, 0, 0]));
            InvadePVP.ReqMatchCash.Send(price, Delayed(onPVP));
        }
        else if (lack == 0)
        {
            InvadePVP.ReqMatch.Send(new Money(gold: mSearchCost), Delayed(onPVP));
        }
        else
        {
            mSearching = false;
            onPVP?.Invoke(null);
        }
    }

    public void ReqRevengeMatch(long playerUID, string revengeSessionKey, Action<InvadePVP.AnsMatch?>? onPVP)
    {
        if (!BeginSearch(cost: 0))
            return;
        var deliver = Delayed(onPVP);
        if (mCachedRevenges.TryGetValue(revengeSessionKey, out var known))
        {
            known.money = ResHelper.Res2Money(My.resources);
            deliver(known);
            return;
        }
        InvadePVP.ReqRevengeMatch.Send(playerUID, revengeSessionKey, debugSkipBarrier: false, ans =>
        {
            if (ans.result == RESULT_CODE.SUCCESS)
                mCachedRevenges.TryAdd(revengeSessionKey, ans);
            deliver(ans);
        });
    }

    public void ReqFriendlyMatch(long playerUID, Action<InvadePVP.AnsMatch?>? onPVP)
    {
        if (BeginSearch(cost: 0))
            InvadePVP.ReqFriendlyMatch.Send(playerUID, Delayed(onPVP));
    }

    /// <summary>Searches for a ranked opponent. Unlike the other searches, it may start while another one is running.</summary>
    public void ReqRankMatch(Action<RankPVP.AnsMatch>? onPVP) => RankPVP.ReqMatch.Send(Delayed(onPVP));

    public void ClearCachedRevenges() => mCachedRevenges.Clear();

    /// <summary>Simulates a search that finds nobody, without the server.</summary>
    public IEnumerator ProceedMatchingTestResult(Action<InvadePVP.AnsMatch?>? onPVP)
    {
        yield return Wait.Seconds(search_delay);
        mSearching = false;
        onPVP?.Invoke(null);
    }

    public void ReqStartPVE(WorldmapData? worldData, int[] spentRes, Action<PVE.AnsStart?>? onBattle)
    {
        if (worldData is null)
            onBattle?.Invoke(null);
        else if (TakesGems(spentRes))
            PVE.ReqStartCash.Send(worldData.id, ans => PCK_PVEStart(ans, onBattle));
        else
            PVE.ReqStart.Send(worldData.id, ans => PCK_PVEStart(ans, onBattle));
    }

    /// <summary>Starts a raid on an opponent, or on an enemy whom a search for revenge has found.</summary>
    public void ReqStartPVP(int[] spentRes, Player? enemy, Action<InvadePVP.AnsStart?>? onBattle)
    {
        if (enemy is null)
            onBattle?.Invoke(null);
        else if (TakesGems(spentRes))
            InvadePVP.ReqStartCash.Send(enemy, ResHelper.Res2Money(spentRes), Started);
        else
            InvadePVP.ReqStart.Send(enemy, ResHelper.Res2Money(spentRes), Started);

        void Started(InvadePVP.AnsStart ans) => PCK_PVPStart(ans, BattleType.Plunder, onBattle);
    }

    public void ReqStartRevenge(int[] spentRes, Player? enemy, string? revengeSession, Action<InvadePVP.AnsStart?>? onBattle)
    {
        if (enemy is null || string.IsNullOrEmpty(revengeSession))
        {
            onBattle?.Invoke(null);
            return;
        }
        My.UseResources(spentRes);
        var price = ResHelper.Res2Money(spentRes);
        if (TakesGems(spentRes))
            InvadePVP.ReqRevengeStartCash.Send(enemy, revengeSession, debugSkipBarrier: false, price, Started);
        else
            InvadePVP.ReqRevengeStart.Send(enemy, revengeSession, debugSkipBarrier: false, price, Started);

        void Started(InvadePVP.AnsStart ans) => PCK_PVPStart(ans, BattleType.Revenge, onBattle);
    }

    public void ReqStartFriendly(Player? enemy, Action<InvadePVP.AnsFriendlyStart?>? onBattle)
    {
        if (enemy is null)
            onBattle?.Invoke(null);
        else
            InvadePVP.ReqFriendlyStart.Send(enemy, ans => onBattle?.Invoke(IfGranted(ans)));
    }

    public void ReqStartRank(Player? enemy, Action<RankPVP.AnsStart?>? onBattle)
    {
        if (enemy is null)
            onBattle?.Invoke(null);
        else
            RankPVP.ReqStart.Send(enemy, ans => onBattle?.Invoke(IfGranted(ans)));
    }

    /// <summary>Begins a search and stores its cost. Returns false if another search is running.</summary>
    bool BeginSearch(int cost)
    {
        if (mSearching)
            return false;
        (mSearching, mSearchCost) = (true, cost);
        return true;
    }

    /// <summary>
    /// Makes the callback for the answer of a search that starts now. It delays only the opponent, not the resources: those may
    /// have changed again by the end of the delay.
    /// </summary>
    Action<T> Delayed<T>(Action<T>? receiver) where T : InvadePVP.AnsMatch?
    {
        double due = Now + search_delay;
        return ans =>
        {
            if (ans?.result == RESULT_CODE.SUCCESS)
                My.SetResources(ans.money);
            Director.AddTask(ProceedMatchingResult(ans, due, receiver));
        };
    }

    IEnumerator ProceedMatchingResult<T>(T ans, double due, Action<T>? receiver) where T : InvadePVP.AnsMatch?
    {
        if (Now < due)
            yield return Wait.Seconds((float)(due - Now));
        mSearching = false;
        receiver?.Invoke(ans);
    }

    static void PCK_PVEStart(PVE.AnsStart ans, Action<PVE.AnsStart?>? receiver)
    {
        if (ans.result == RESULT_CODE.SUCCESS)
            My.SetResources(ans.money);
        else if (!SystemUI.HasMessages) // the request queue may have shown one already
            SystemUI.ErrorMessage(ans.result);
        receiver?.Invoke(IfGranted(ans));
    }

    void PCK_PVPStart(InvadePVP.AnsStart ans, BattleType type, Action<InvadePVP.AnsStart?>? receiver)
    {
        if (ans.money.isValid)
            My.SetResources(ans.money);
        if (ans.result == RESULT_CODE.SUCCESS)
            My.SetBarrierEndTime(ans.barrier_end);
        else
            TellRefusal(ans.result, type);
        receiver?.Invoke(IfGranted(ans));
        ClearCachedRevenges();
    }

    /// <summary>
    /// Tells the player why the enemy is no longer available, with the search's gold. The network layer reports all other
    /// refusals.
    /// </summary>
    void TellRefusal(RESULT_CODE result, BattleType type)
    {
        string? reason = result switch
        {
            RESULT_CODE.TARGET_IN_BATTLE => "BATTLE",
            RESULT_CODE.TARGET_IN_BARRIER => "BARRIER",
            RESULT_CODE.TARGET_IN_LOGINSHIELD => "LOGIN",
            _ => null,
        };
        if (reason is null)
            return;
        string deed = type == BattleType.Revenge ? "REVENGE" : "ATTACK";
        Director.ui.MessageBox(new MessageBoxParam
        {
            title = LocalHelper.GetText($"GAMEPOPUP_{deed}_TITLE_{reason}"),
            subTxt = LocalHelper.GetText($"GAMEPOPUP_{deed}_DESC_{reason}"),
            itemValues = mSearchCost == 0 ? null : [mSearchCost, 0, 0, 0, 0],
        });
    }

    static bool TakesGems(int[] spentRes) => spentRes[ResHelper.CASH] >= 1;

    static T? IfGranted<T>(T ans) where T : PacketAnsWeb => ans.result == RESULT_CODE.SUCCESS ? ans : null;
}
