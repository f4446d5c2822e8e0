using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Colours in texts, and the looks of what cannot be had.</summary>
public static class UIHelper
{
    /// <summary>A text in a colour of the colour table; white for keys that it does not have.</summary>
    public static string ColorHashCode(string text, string colorKey)
    {
        var color = ColorTable.inst?[colorKey] ?? Color.White;
        return Wrap(text, Rounded(color.R), Rounded(color.G), Rounded(color.B));
    }

    public static string ColorHashCode(string text, Color color) => $"<color=#{GetHexFromColor(color)}>{text}</color>";

    /// <summary>Red, green and blue in two digits each; parts of a step are dropped.</summary>
    public static string GetHexFromColor(Color color) => $"{Cut(color.R):X2}{Cut(color.G):X2}{Cut(color.B):X2}";

    /// <summary>The colour of a text such as "#FF0000" or "FF000080"; white for what is none.</summary>
    public static Color GetColorFromHex(string text)
    {
        string digits = text.Replace("#", "");
        if (digits.Length < 6 || !uint.TryParse(digits.AsSpan(0, 6), NumberStyles.AllowHexSpecifier, null, out uint rgb))
            return Color.White;
        byte alpha = digits.Length == 8 && byte.TryParse(digits.AsSpan(6), NumberStyles.AllowHexSpecifier, null, out byte given) ? given : (byte)255;
        return new Color((byte)(rgb >> 16) / 255f, (byte)(rgb >> 8) / 255f, (byte)rgb / 255f, alpha / 255f);
    }

    static string Wrap(string text, int red, int green, int blue) => $"<color=#{red:X2}{green:X2}{blue:X2}>{text}</color>";

    static int Rounded(float part) => int.Clamp((int)MathF.Round(part * 255, MidpointRounding.ToEven), 0, 255);

    static int Cut(float part) => (int)(float.Clamp(part, 0, 1) * 255);

    /// <summary>Passes a click on to the control that lies behind a button, if that is a button as well.</summary>
    public static void ClickBehindButton(Button skip)
    {
        var pointers = Stage.Current.Parts.Get<Pointers>();
        var click = pointers.MakeEvent(Stage.Current.Parts.Get<Input>().Position);
        var hits = new List<PointerHit>();
        pointers.FindAll(click, hits);
        foreach (var hit in hits)
        {
            if (hit.Object?.Get<Selectable>() is not { } control || control == skip)
                continue;
            if (control is Button)
                pointers.Send(hit.Object, PointerMoment.Click, click);
            return;
        }
    }

    // Notches and rounded corners: no device that the game runs on has them.

    public static void AdjustTransformForSafeArea(UIRect rect) { }

    public static void AdjustTransformForFullArea(UIRect rect) { }

    public static void IPhoneXCanvasScalerCheck(Canvas canvas, float x, float y) { }

    public static bool IsNotchPhone_IOS() => false;
}
