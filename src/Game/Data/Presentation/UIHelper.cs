using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Colour tags for texts, and the materials of locked or unavailable items.</summary>
public static class UIHelper
{
    const string Materials = "packages/Materials.qzp";

    sealed class State
    {
        public UIMaterial? Grayed, ShopGrayed, Pale, Shape;
    }

    /// <summary>Puts a text in a colour of the colour table; white for keys that it does not have.</summary>
    public static string ColorHashCode(string text, string colorKey)
    {
        var colour = ColorTable.inst?[colorKey] ?? Colour.White;
        return Wrap(text, Rounded(colour.R), Rounded(colour.G), Rounded(colour.B));
    }

    public static string ColorHashCode(string text, Colour colour) => $"<color=#{GetHexFromColor(colour)}>{text}</color>";

    public static string ColorHashCode(string text, ColorSet colours) => ColorHashCode(text, colours[0]);

    /// <summary>The colour as six hexadecimal digits for red, green and blue, each rounded down.</summary>
    public static string GetHexFromColor(Colour colour) => $"{Cut(colour.R):X2}{Cut(colour.G):X2}{Cut(colour.B):X2}";

    /// <summary>Parses a colour such as "#FF0000" or "FF000080"; white if the text is malformed.</summary>
    public static Colour GetColorFromHex(string text)
    {
        string digits = text.Replace("#", "");
        if (digits.Length < 6 || !uint.TryParse(digits.AsSpan(0, 6), NumberStyles.AllowHexSpecifier, null, out uint rgb))
            return Colour.White;
        if (digits.Length != 8 || !byte.TryParse(digits.AsSpan(6), NumberStyles.AllowHexSpecifier, null, out byte alpha))
            alpha = 255;
        return new Colour((byte)(rgb >> 16) / 255f, (byte)(rgb >> 8) / 255f, (byte)rgb / 255f, alpha / 255f);
    }

    static string Wrap(string text, int red, int green, int blue) => $"<color=#{red:X2}{green:X2}{blue:X2}>{text}</color>";

    static int Rounded(float part) => int.Clamp((int)MathF.Round(part * 255, MidpointRounding.ToEven), 0, 255);

    static int Cut(float part) => (int)(float.Clamp(part, 0, 1) * 255);

    /// <summary>The material for portraits of arms that are still locked.</summary>
    public static UIMaterial? GetGrayedMaterial() => Find(ref GameContext.Of<State>().Grayed, "SpriteGray_LabIcon.mat");

    /// <summary>The material for products that cannot be bought: at their limit, not on sale, or locked.</summary>
    public static UIMaterial? GetShopGrayedMaterial() =>
        Find(ref GameContext.Of<State>().ShopGrayed, "SpriteGray_BuildingIcon.mat");

    public static UIMaterial? GetPaleMaterial() => Find(ref GameContext.Of<State>().Pale, "ui_arms_buy.mat");

    /// <summary>The material for locked arms and skills in the armoury, of which only the outline shows.</summary>
    public static UIMaterial? GetShapeMaterial() => Find(ref GameContext.Of<State>().Shape, "ui_arms_disabled.mat");

    /// <summary>Finds a material and keeps it. If it is missing, it is looked up again the next time.</summary>
    static UIMaterial? Find(ref UIMaterial? known, string name) =>
        known.Exists() ? known : known = Kernel.pack.GetObject<UIMaterial>(Materials, name);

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

    // The adjustments for notches and rounded corners do nothing: no device that the game runs on has them.

    public static void AdjustTransformForSafeArea(UIRect rect) { }

    public static void AdjustTransformForFullArea(UIRect rect) { }

    public static void IPhoneXCanvasScalerCheck(Canvas canvas, float x, float y) { }

    public static bool IsNotchPhone_IOS() => false;

    /// <summary>Gives the main button of a question the warning skin, or its usual one.</summary>
    public static void SetWarning(Button button, Text label, bool warns)
    {
        button.Object.Get<Image>()!.Skin = warns ? "danger" : "primary";
        label.Colour = button.Stage.Parts.Get<Styles>().Colour(warns ? "white" : "ink", button.Stage.Log);
    }
}
