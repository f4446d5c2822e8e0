using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The list of an arm's statistics.</summary>
public sealed class UI2D_Arms_StateGroup : UIBase
{
    [Wired] SceneObject _stateGrid = null!;

    ItemList<UI2D_Arms_State>? mItems;

    public void Show(UI2D_Arms_State template, List<ArmsHelper.StateValue> values)
    {
        (mItems ??= new(template, _stateGrid)).Clear();
        foreach (var value in values)
            mItems.Next().Show(value);
    }

    public void PlayLvUp(float duration)
    {
        foreach (var row in mItems?.Shown ?? [])
            row.PlayLvUp(duration);
    }
}

/// <summary>One statistic with what the next level adds. On an upgrade the value counts up and the gain counts down.</summary>
public sealed class UI2D_Arms_State : UIBase
{
    [Wired] IconSet _icnIcon = null!;
    [Wired] Text _txtTitle = null!, _txtData = null!, _txtUpgrade = null!;
    [Wired] Animator? _aniState;

    ArmsHelper.StateValue mStateValue;

    public void Show(ArmsHelper.StateValue stateValue)
    {
        StopTasks();
        mStateValue = stateValue;
        _icnIcon.Apply(stateValue.title);
        _txtTitle.Value = LocalHelper.GetText(stateValue.title);
        _txtUpgrade.Object.SetActive(stateValue.changes);
        SetValue(stateValue.value);
    }

    void SetValue(float shown)
    {
        _txtData.Value = TextHelper.NumberText(mStateValue.Cut(shown));
        _txtUpgrade.Value = TextHelper.SignedNumberText(mStateValue.Cut(mStateValue.next - shown));
    }

    public void PlayLvUp(float duration)
    {
        StopTasks();
        if (mStateValue.changes)
            StartTask(CountUp(duration));
    }

    /// <summary>
    /// Counts up to the next level's value. An integer pops at each step; any other value pulses until it has arrived.
    /// </summary>
    IEnumerator CountUp(float duration)
    {
        var (isWhole, shown) = (mStateValue.isWhole, mStateValue.value);
        _aniState?.SetBool("lvupLoop", !isWhole);
        for (float elapsed = 0; elapsed < duration;)
        {
            elapsed += Stage.Clock.Delta;
            float blend = SimMath.Lerp(mStateValue.value, mStateValue.next, elapsed / duration);
            if (isWhole && (blend = MathF.Round(blend)) != shown)
                _aniState?.SetTrigger("lvup");
            SetValue(shown = blend);
            yield return null;
        }
        SetValue(mStateValue.next);
        _aniState?.SetBool("lvupLoop", false);
    }
}

/// <summary>One cost of the next level. A tap on a missing material leads to where the player can get it.</summary>
public sealed class UI2D_Arms_Res : UIBase
{
    const int Plain = 0, Enough = 1, TooLittle = 2;

    [Wired] Button _btnBody = null!;
    [Wired] IconSet _imsIcon = null!;
    [Wired] Text _txtCurr = null!, _txtNeed = null!;
    [Wired] UIColorGroup _clrValue = null!;

    public void Show(MaterialData data, int count, int need)
    {
        Fill(data.sid!, count, count < need ? TooLittle : Enough);
        _txtNeed.Object.SetActive(true);
        _txtNeed.Value = $" / {TextHelper.NumberText(need)}";
        AddListenerToButton(_btnBody, () => OnClickMateria(data.id, count, need));
    }

    public void Show(int resTypeIndex, int count, int need)
    {
        Fill(ResHelper.IconName(resTypeIndex), need, count < need ? TooLittle : Plain);
        _txtNeed.Object.SetActive(false);
        _btnBody.Clicked = null;
    }

    void Fill(string icon, int number, int colours)
    {
        _imsIcon.Apply(icon);
        _txtCurr.Value = TextHelper.NumberText(number);
        _clrValue.Apply(colours);
    }

    static void OnClickMateria(uint dataID, int count, int need)
    {
        if (count >= need || DataHelper.GetMateriaData(dataID) is not { } material)
            return;
        Director.ui.MessageBox(new MessageBoxParam
        {
            popupType = OrvoC.PopupTypes.OKCANCEL,
            title = LocalHelper.GetText("UI_ARMS_TITLE_REQUIREDMATERIAL"),
            subTxt = LocalHelper.GetTextFormat("UI_ARMS_DESC_REQUIREDMATERIAL", LocalHelper.GetText(material.nameSid)),
            itemIconIDs = [material.sid!],
            itemValues = [need - count],
            button1Txt = LocalHelper.GetText("COMMON_GOTOLAB"),
            button1Action = () => GoToLab(material, need - count),
            button2Txt = LocalHelper.GetText("COMMON_WORLDMAP"),
            button2Action = () => Director.ChangeScene(OrvoC.Scenes.World),
        });
    }

    static void GoToLab(MaterialData material, int lack)
    {
        if (Director.my!.labInfo is null)
        {
            uint lab = DataHelper.FindSpecifyBuildingDataBy(BUILDING_TYPE.LAB)?.id ?? 0;
            int hqLevel = Director.town.GetRequireHQLv(lab, 0);
            Director.ui.Refuse(LocalHelper.GetTextFormat("ONETEXT_REQUIRED_LAB", hqLevel), true);
            return;
        }
        Director.my.curWorkbenchMatId = material.id;
        Director.ui.GetUI<UI2D_MaterialLab>("ui_materialLab")?.Show(material, lack);
        Director.ui.Hide("ui_arms");
    }
}
