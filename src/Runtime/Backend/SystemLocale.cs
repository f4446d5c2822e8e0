using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Orvo.Runtime;

/// <summary>The language and country that the user has set in the system.</summary>
public static unsafe class SystemLocale
{
    /// <summary>The user's preferred locale, such as "ko_KR" or "en"; English if the system returns none.</summary>
    public static string Preferred
    {
        get
        {
            using var all = SDL_GetPreferredLocales();
            if (all is null || all.Count == 0)
                return "en";
            string language = Marshal.PtrToStringUTF8((nint)all[0].language) ?? "en";
            return Marshal.PtrToStringUTF8((nint)all[0].country) is { } country ? $"{language}_{country}" : language;
        }
    }
}
