using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>What the game adds to the grammar of templates.</summary>
public static class GameWords
{
    public static void Add(Assets assets)
    {
        assets.AddTypes(typeof(GameWords).Assembly, "Orvo.Game");
        assets.MakeScope = static () => new UISet();
        assets.AddAttribute("key", static (reader, element, made, _) =>
        {
            if (made.GetInChildren<Text>(inactiveToo: true) is { } text)
                reader.Set(element, element.Take("key")!, text.Object.Add<UILocalizationText>(), "textSID");
            else
                element.Fault($"<{element.Name}> has no text that could follow a key");
        });
    }
}
