using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.Packet.Building;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests what the player is told when a request is lost.</summary>
public sealed class LostRequestTests : IDisposable
{
    readonly PlayedGame game = PlayedGame.SignedIn("gold=1000");

    LineState Line
    {
        set => game.World.Conditions.Now = new Conditions { Line = value };
    }

    /// <param name="lag">The game's seconds until the refusal arrives.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(1)] // the player is on the way to the title
    [InlineData(60)] // the game gives up waiting when the player is at the title
    public void What_is_refused_because_of_a_lost_request_is_not_told_as_well(float lag)
    {
        var refused = new List<string>();
        game.World.Refused += (path, _, _) => refused.Add(path);
        game.Flush();
        var network = game.Game.Stage.Parts.Get<Network>();
        long mill = Director.town.GetController(static building => building.buildingType == BUILDING_TYPE.PRODUCE)!.info.uid;
        Line = LineState.Down;
        ReqUpgrade.Send(NetTimer.Now, mill, default, _ => (Line, network.Lag) = (LineState.Steady, lag));
        ReqUpgradeCancel.Send(NetTimer.Now, mill, null);
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_DISCONNECT") && refused.Count > 0);
        network.Lag = 0;
        if (lag == 0)
            game.RunUntil(static () => !Kernel.net.isSending);
        Assert.Equal(lag > 0, Kernel.net.isSending);
        game.Confirm();
        game.RunUntil(static () => Director.curSceneKey == OrvoC.Scenes.Title && !Kernel.net.isSending);
        game.SignIn();
        Assert.Equal(["bd/upgrade_cancel.orvo"], refused);
        Assert.Null(game.Game.Message);
    }

    [Fact]
    public void A_broken_line_is_told_once_when_the_window_comes_back_as_well()
    {
        game.Flush();
        Line = LineState.Down;
        ReqTownInfo.Send(null);
        game.RunUntil(() => game.Shows("SYSTEMPOPUP_TITLE_DISCONNECT"));
        Director.ApplicationPause(false); // asks the service
        game.Flush();
        Line = LineState.Steady;
        game.Confirm();
        Assert.Null(game.Game.Message);
    }

    public void Dispose() => game.Dispose();
}
