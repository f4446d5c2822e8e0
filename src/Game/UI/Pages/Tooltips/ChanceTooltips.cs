using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The contents of a chest: the number of cards of each grade.</summary>
public sealed class UI2D_TooltipRandomBox : UITooltipBase
{
    [Wired] SceneObject[] _objCards = null!;
    [Wired] IconSet[] _iconCards = null!;
    [Wired] Text[] _txtCounts = null!;

    public void Show(Type t, UIRect targetRT, RandomboxData data)
    {
        Show();
        ReadOnlySpan<int> counts = [data.normalCount, data.rareCount, data.epicCount, data.uniqueCount, data.legendCount];
        for (int grade = 0; grade < counts.Length; grade++)
        {
            _objCards[grade].SetActive(counts[grade] > 0);
            _iconCards[grade].Apply(ProductHelper.GetCardGradeIcon(grade));
            _txtCounts[grade].Value = "X " + TextHelper.NumberText(counts[grade]);
        }
        SetTooltip(t, targetRT, centralArrow: false, refreshImgSize: true);
    }
}

/// <summary>The probabilities of the materials, in three rows of three.</summary>
public sealed class UI2D_TooltipPart : UITooltipBase
{
    public sealed class Row
    {
        [Wired] public SceneObject _line = null!;
        [Wired] public Text _rate = null!;
        [Wired] public SceneObject[] _icons = null!;
    }

    [Wired] Row[] _rows = null!;

    public void Show(Type t, UIRect targetRT, int[] prob)
    {
        Show();
        int[] rates = UI2D_TooltipPart2.CalcRowRate(prob);
        for (int j = 0; j < _rows.Length; j++)
        {
            var row = _rows[j];
            row._line.SetActive(rates[j] > 0);
            row._rate.Value = $"{rates[j]} %";
            for (int m = 0; m < row._icons.Length; m++)
                row._icons[m].SetActive(prob[3 * j + m] > 0);
        }
        SetTooltip(t, targetRT, centralArrow: false, refreshImgSize: true);
    }
}

/// <summary>
/// The probabilities of the materials in each draw. The tap that closes the tooltip also counts for the element behind it.
/// </summary>
public sealed class UI2D_TooltipPart2 : UITooltipBase
{
    [Wired] Button _btnClose = null!;
    bool mIgnoreBehindButton;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, _OnClose);
    }

    public void Show(Type t, UIRect targetRT, List<int[]> probs, bool ignoreBehindButton)
    {
        Show();
        mIgnoreBehindButton = ignoreBehindButton;
        FillTable(Object, probs.ConvertAll(CalcRowRate));
        SetTooltip(t, targetRT, centralArrow: false, refreshImgSize: true);
    }

    /// <summary>The shares of the three rows among the nine weights, in whole percent.</summary>
    public static int[] CalcRowRate(int[] totalrates)
    {
        float sum = totalrates.Sum();
        return [.. totalrates.Chunk(3).Select(row => sum > 0 ? (int)MathF.Round(row.Sum() / sum * 100) : 0)];
    }

    /// <summary>Writes the probabilities of up to three draws, the rarest material first.</summary>
    internal static void FillTable(SceneObject page, List<int[]> draws)
    {
        var names = page.Get<UISet>()!;
        for (int part = 0; part < 3; part++)
        {
            for (int draw = 0; draw < 3; draw++)
            {
                int rate = draw < draws.Count ? draws[draw][2 - part] : 0;
                names.GetUI<Text>($"_txtPart{part + 1}Prob{draw + 1}")!.Value = $"{rate} %";
            }
        }
    }

    public void _OnClose()
    {
        Hide();
        if (!mIgnoreBehindButton)
            ClickBehindButton(_btnClose);
    }
}
