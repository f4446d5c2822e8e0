namespace Orvo.Game;

/// <summary>Whether the screen has a notch. Pages ask <see cref="Device.SafeArea"/> instead.</summary>
public sealed class IPhoneXView
{
    bool view;

    public static bool View
    {
        get => GameContext.Of<IPhoneXView>().view;
        set => GameContext.Of<IPhoneXView>().view = value;
    }
}

/// <summary>A phone's own dialog for rating a game. A desktop has none; <see cref="UI2D_Review"/> asks instead.</summary>
public static class NativeReviewRequest
{
    public static void RequestReview() { }
}
