using SDL;
using static SDL.SDL3;

namespace Orvo.Runtime;

/// <summary>
/// The window's size and place. Where a point is a pixel, as on Windows and X11, the window itself grows with the screen's
/// scaling; elsewhere the system enlarges it.
/// </summary>
public sealed unsafe partial class Window
{
    (int Width, int Height) least = (1, 1);
    float scale = 1;

    /// <summary>Sets the smallest size to which the user can drag the window, in pixels of a screen at 100 %.</summary>
    public void SetLeastSize(int width, int height)
    {
        least = (width, height);
        (width, height) = Size;
        LimitSize(width, height);
        Fit(width, height); // its size on X11 may still be the one without a title bar
    }

    /// <summary>Returns a new window's size on the main screen.</summary>
    (int Width, int Height) Enlarge(int width, int height)
    {
        var display = SDL_GetPrimaryDisplay();
        scale = SDL_GetDisplayContentScale(display) is > 0 and < 16 and var found ? found : 1;
        (width, height) = ((int)(width * scale), (int)(height * scale));
        SDL_Rect free;
        return SDL_GetDisplayUsableBounds(display, &free) ? (int.Min(width, free.w), int.Min(height, free.h)) : (width, height);
    }

    /// <summary>
    /// Gives the window a size, as far as the screen has room for it with its title bar and beside the task bar, and brings it
    /// wholly onto the screen.
    /// </summary>
    void Fit(int width, int height)
    {
        SDL_Rect free;
        int top, left, bottom, right, x, y;
        if (!SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(window), &free)
            || !SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right) || !SDL_GetWindowPosition(window, &x, &y))
            return;
        free = new SDL_Rect { x = free.x + left, y = free.y + top, w = free.w - left - right, h = free.h - top - bottom };
        (width, height) = (int.Min(width, free.w), int.Min(height, free.h));
        LimitSize(width, height);
        if ((width, height) != Size)
            SDL_SetWindowSize(window, width, height);
        if (x < free.x || y < free.y || x + width > free.x + free.w || y + height > free.y + free.h)
            SDL_SetWindowPosition(window, free.x + (free.w - width) / 2, free.y + (free.h - height) / 2);
    }

    /// <summary>
    /// Keeps the window as large as it looked after its screen's scaling has changed, or it has come to another screen. One that
    /// fills the screen follows when it no longer does.
    /// </summary>
    void FollowScale()
    {
        const SDL_WindowFlags hasFixedSize = SDL_WindowFlags.SDL_WINDOW_FULLSCREEN | SDL_WindowFlags.SDL_WINDOW_MAXIMIZED
            | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        float growth = PointsPerInch / 96 / scale;
        if (growth == 1 || (SDL_GetWindowFlags(window) & hasFixedSize) != 0)
            return;
        scale *= growth;
        var (width, height) = Size;
        Fit((int)float.Round(width * growth), (int)float.Round(height * growth));
    }

    /// <summary>Sets the smallest size for a window that now gets this one.</summary>
    void LimitSize(int width, int height) => SDL_SetWindowMinimumSize(
        window, int.Min(width, (int)(least.Width * scale)), int.Min(height, (int)(least.Height * scale)));
}
