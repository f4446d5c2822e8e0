using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>For developers: shows each damage for a moment where it was done, and the total damage per second.</summary>
public sealed class DamagePrinter : Component
{
    public const float DISP_TIME = 3;

    public sealed class DmgInfo(Text shown)
    {
        public double genTime { get; set; }
        public Text text => shown;
    }

    /// <summary>The template of the numbers, and the text with the sums.</summary>
    [Wired] Text text = null!, info = null!;

    readonly Queue<DmgInfo> actives = [], deactives = [];

    public void Damage(Vector3 worldPos, float damage)
    {
        if (!deactives.TryDequeue(out var entry))
            entry = new DmgInfo(text.Object.Clone(text.Object.Parent).Get<Text>()!);
        entry.genTime = Stage.Clock.RealTime;
        entry.text.Object.SetActive(true);
        entry.text.Object.Position = Director.cam.WorldToUI(worldPos);
        entry.text.Value = $"{damage}";
        actives.Enqueue(entry);
    }

    public void DPSInfo(float totDamage, float playTime) =>
        info.Value = $"Total : {totDamage}\nTime : {playTime}\ndps : {totDamage / playTime}";

    protected override void OnEachFrame()
    {
        while (actives.TryPeek(out var oldest) && Stage.Clock.RealTime - oldest.genTime > DISP_TIME)
        {
            oldest.text.Object.SetActive(false);
            deactives.Enqueue(actives.Dequeue());
        }
    }
}
