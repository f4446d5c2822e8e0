using System.Collections;
using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Shows a film in the whole window, on black and with its own proportions.</summary>
static class FilmScreen
{
    public static IEnumerator Play(string name)
    {
        var stage = Stage.Current;
        var screen = new SceneObject("Film");
        try
        {
            var canvas = screen.Add<Canvas>();
            canvas.Order = short.MaxValue;
            var black = Fill<Image>("black", screen);
            black.Colour = Colour.Black;
            var player = screen.Add(new FilmPlayer { Address = name, Output = screen.Add<SoundSource>() });
            player.Prepare();
            if (!player.IsPrepared)
            {
                stage.Log.Line($"There is no film \"{name}\".");
                yield break;
            }
            var picture = Fill<RawImage>("picture", screen);
            picture.Texture = player.Texture;
            player.Play();
            while (player.IsPlaying && !IsSkipped(stage.Parts.Get<Input>()))
            {
                Fit(picture.Rect, canvas.Rect.Size, (float)player.Texture!.Width / player.Texture.Height);
                yield return null;
            }
        }
        finally
        {
            screen.Destroy();
        }
    }

    static T Fill<T>(string name, SceneObject parent) where T : Graphic, new()
    {
        var element = new SceneObject(name, parent);
        element.Add<UIRect>().Fill();
        return element.Add<T>();
    }

    /// <summary>Makes an element as large as possible in a space, with the given proportions.</summary>
    static void Fit(UIRect rect, Vector2 space, float proportion)
    {
        var size = new Vector2(MathF.Min(space.X, space.Y * proportion), MathF.Min(space.Y, space.X / proportion));
        var margin = (space - size) / 2;
        rect.Fill(margin.X, margin.Y, margin.X, margin.Y);
    }

    static bool IsSkipped(Input input)
    {
        foreach (var touch in input.Touches)
        {
            if (touch.Phase == TouchPhase.Began)
                return true;
        }
        return input.WentDown() || input.WentBack || input.WentDown(Key.Space) || input.WentDown(Key.Enter);
    }
}
