using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Shows the materials that the laboratory has made. Better results get a brighter effect.</summary>
public sealed class UI2D_MaterialResultPopup : UIPopupBase
{
    [Wired] Animator _animator = null!;
    [Wired] UIColorGroup _colorGroupMaterial = null!;
    [Wired] IconSet _iconSetMaterial = null!;
    [Wired] Text _txtTitle = null!, _txtDesc = null!;
    [Wired] Button _btnClose = null!;

    Action? mEndAction;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
    }

    public void Show(MaterialData data, Action? action, Packet.Materia.AnsCreate ans)
    {
        Show();
        mEndAction = action;
        _iconSetMaterial.Apply(data.sid!);
        _colorGroupMaterial.Apply(DataHelper.GetGradeIndex(data));
        _txtTitle.Value = LocalHelper.GetText(data.nameSid);
        _txtDesc.Value = ans.ps_bonus.cnt > 0 ? $"{ans.ps.cnt - ans.ps_bonus.cnt} + {ans.ps_bonus.cnt}" : $"{ans.ps.cnt}";
        _animator.SetTrigger(data.grade switch { GRADE_TYPE.LEGEND => "grade3", GRADE_TYPE.RARE => "grade2", _ => "grade1" });
    }

    public override void Hide()
    {
        mEndAction?.Invoke();
        base.Hide();
    }

    [ClipEvent]
    public void PlayAudio() => Director.audio.Play("material_create", Object);
}
