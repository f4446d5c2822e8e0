using Orvo.Game;
using static Orvo.Game.Packet.SeasonMissionJump;
using static Orvo.Game.Packet.SeasonMissionReward;

namespace Orvo.LocalWorld;

/// <summary>Claims and jumps on the season's ladder.</summary>
sealed class PassDesk : Desk
{
    public AnsSeasonMissionReward Claim(ReqSeasonMissionReward ask) =>
        Send([SeasonPass.Receivable(Me).Find(reward => reward.id == ask.IDX) ?? throw new Refusal()]);

    public AnsSeasonMissionReward Claim(ReqSeasonMissionRewardAll ask) => Send(SeasonPass.Receivable(Me));

    /// <summary>
    /// Buys a jump past a page of the pass, also from 0 points. The bill is empty, because the client would book it as a gain.
    /// </summary>
    public AnsSeasonMissionJump Jump(ReqSeasonMissionJump ask)
    {
        var pages = DataHelper.GetBattleMissionPageList();
        int index = pages.FindIndex(page => page.id == ask.PAGE);
        Refusal.Unless(SeasonPassRules.CanJump(index, Me.PassPoints, Me.HasSeasonPass));
        Me.PayGems(pages[index].requiredGem);
        Me.PassPoints = int.Max(Me.PassPoints + pages[index].receiveScore, pages[index].maxScore + 1);
        return new() { bill = Records.NoMoney, money = Money };
    }

    AnsSeasonMissionReward Send(List<BattleMissionRewardData> rewards)
    {
        rewards.ForEach(reward => SeasonPass.Send(Me, reward, Now));
        return new() { mailbox_cnt = Me.PostAt(Now).Count };
    }
}
