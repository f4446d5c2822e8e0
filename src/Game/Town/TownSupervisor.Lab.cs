namespace Orvo.Game;

// Materials are made in the laboratory, or bought on the spot for an arm that needs them.
public sealed partial class TownSupervisor
{
    Action<Packet.Materia.AnsCreate>? mEndAction;

    /// <summary>Whether an order of materials is waiting for its answer; there is one at a time.</summary>
    public bool waitForResponse { get; private set; }

    /// <summary>Pays for some pieces of a material and orders them. The caller books what the answer brings.</summary>
    public void CreateMaterial(
        MaterialData matData, int reqRes, int reqGem, int availableCount, MATERIAL_CRAFT_TYPE type,
        Action<Packet.Materia.AnsCreate>? endAction)
    {
        mEndAction = endAction;
        waitForResponse = true;
        if (reqGem < 1)
            Packet.Materia.ReqCreate.Send(NetTimer.Now, matData.id, availableCount, type, PCK_MateriaCreate);
        else
            Packet.Materia.ReqCreateCash.Send(NetTimer.Now, matData.id, availableCount, type, PCK_MateriaCreate);

        int[] cost = ResHelper.GetResArray(matData.requiredResourceType, reqRes);
        cost[ResHelper.CASH] = reqGem;
        Director.my!.UseResources(cost);
        for (int i = 0; type == MATERIAL_CRAFT_TYPE.LAB && i < matData.requiredMaterialId.Length; i++)
            Director.my.UseMateria(matData.requiredMaterialId[i], availableCount * matData.requiredMaterialAmount[i]);
    }

    public void PCK_MateriaCreate(Packet.Materia.AnsCreate answer)
    {
        waitForResponse = false;
        if (answer.result != RESULT_CODE.SUCCESS)
            return;
        // Cleared first, because the callback may place the next order.
        var ended = mEndAction;
        mEndAction = null;
        ended?.Invoke(answer);
    }

    /// <summary>Ends the cooldown of a workbench for gems.</summary>
    public void WorkbenchReset(int index)
    {
        if (Director.my!.GetWorkbenchInfo(index) is not { } bench)
            return;
        int price = ResHelper.GetRequiredGem(bench.leftTime);
        Director.my.UseCash(price);
        bench.endTime = NetTimer.Now;
        Packet.Workbench.ReqReset.Send(NetTimer.Now, index, new Money { cash = price }, null);
    }
}
