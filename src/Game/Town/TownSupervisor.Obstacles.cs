namespace Orvo.Game;

/// <summary>Clearing the woods, and letting them grow again.</summary>
public sealed partial class TownSupervisor
{
    public void RemoveObstacle(uint id)
    {
        mPlayer.ObstacleOpen(id);
        mMap.RemoveObstacle(id);
    }

    public void RestoreObstacle(uint id)
    {
        mPlayer.ObstacleClose(id);
        mMap.RestoreObstacle(id);
    }

    /// <summary>Clears a section of the woods. That costs nothing, whatever price the caller has worked out.</summary>
    public void RequestRemoveObstacle(MapSectionObject oo, ObstacleData od, int[]? deductRes)
    {
        ShowClearing(oo);
        Director.selection = null;
        RemoveObstacle(od.id);
        Packet.Obstacle.ReqRemove.Send(od.id, PCK_ObstacleRemove);
    }

    /// <summary>Restores the woods on a cleared section. The price has gems in place of resources that are lacking.</summary>
    public void RequestStartRestore(MapSectionObject oo, ObstacleData od, int[] deductRes)
    {
        ShowClearing(oo);
        Director.selection = null;
        RestoreObstacle(od.id);
        mPlayer.UseResources(deductRes);
        if (deductRes[(int)RESOURCE_TYPE.CASH] > 0)
            Packet.Obstacle.ReqRestoreCash.Send(od.id, PCK_ObstacleRestore);
        else
            Packet.Obstacle.ReqRestore.Send(od.id, PCK_ObstacleRestore);
    }

    void PCK_ObstacleRemove(Packet.Obstacle.AnsRemove ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        mPlayer.UpdateAchievements(ans.achievements, false);
        mPlayer.UpdateGuideQuestInfos(ans.guideQuests);
    }

    void PCK_ObstacleRestore(Packet.Obstacle.AnsRestore ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        mPlayer.UpdateAchievements(ans.achievements, false);
        mPlayer.UpdateGuideQuestInfos(ans.guideQuests);
    }

    /// <summary>Clears or restores a section in the layout editor; the server is told when the layout is saved.</summary>
    public void ToggleObstacle(MapSectionObject mso)
    {
        if (!isMapEditMode)
            return;
        if (mso.section is { isOpened: true })
        {
            ShowClearing(mso);
            RestoreObstacle(mso.obstacleID);
        }
        else if (!mso.CheckObstacleRemoveCount())
        {
            Director.ui.Refuse(LocalHelper.GetText("ONETEXT_OBSTACLE_CANNOTREMOVE"));
        }
        else if (!mso.CheckObstacleRemovedAll() && !mso.CheckNeighborOpened())
        {
            Director.ui.Refuse(LocalHelper.GetText("ONETEXT_OBSTACLE_CANNOTSELECT"));
        }
        else
        {
            ShowClearing(mso);
            RemoveObstacle(mso.obstacleID);
        }
        mMap.RefreshSectionObjects();
        CheckMapEditState();
    }

    public static void ShowClearing(MapSectionObject section)
    {
        Director.fx.Play(FXID.FX_Deco, section.Object.Position);
        Director.audio.Play(AID.Obstacle_Remove, section.Object.Position);
    }
}
