/*
 * Binds a toggle to a category index and a callback in Show, which also clears the badge, so
 * SetAlarm has to come after it.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A tab that selects one category. Its badge shows the number of waiting entries.</summary>
public sealed class UIPS_CategoryTab : UIBase
{
    [Wired] Toggle _toggle = null!;
    [Wired] Text _txtName = null!;
    [Wired] SceneObject _objAlarm = null!;
    [Wired] Text _txtAlarm = null!;

    public int index { get; private set; }

    public override void OnChangeInteractable(bool value) => _toggle.IsInteractable = value;

    public void Show(int index, string name, Action<int> onToggle)
    {
        Initialize();
        Show();
        this.index = index;
        _txtName.Value = name;
        // Switching off is ignored, so a change between two tabs reports just the newly chosen
        // index.
        AddListenerToToggle(_toggle, on =>
        {
            if (on)
                onToggle(this.index);
        });
        SetAlarm(false, "");
    }

    public void SetAlarm(bool active, string? text)
    {
        // Needs both the flag and a text: SetAlarm(true, "") leaves the badge hidden.
        _objAlarm.SetActive(active && !string.IsNullOrEmpty(text));
        _txtAlarm.Value = text ?? "";
    }

    public void Select(bool on) => _toggle.On = on;
}
