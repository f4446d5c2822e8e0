using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An image or a skin that a page offers to its code, by its index in the list or by its key.</summary>
public sealed class ImageElement
{
    [Setting] public Sprite? sprite;
    [Setting] public string skin = "";
    [Setting] public string key = "";

    /// <summary>A note of the page's author.</summary>
    [Setting] public string comment = "";
}

/// <summary>The images of a page from which its code chooses.</summary>
public class ImageSetOld : Component
{
    [Setting] List<ImageElement> mElements = [];

    public int Count => mElements.Count;

    public Sprite? this[int index] => Get(index);

    public Sprite? this[string key] => Get(key);

    public Sprite? Get(int index) => Find(index)?.sprite;

    public Sprite? Get(string key) => Find(key)?.sprite;

    /// <summary>The first image whose key contains this text.</summary>
    public Sprite? GetContains(string text) =>
        mElements.Find(element => element.key.Contains(text, StringComparison.Ordinal))?.sprite;

    protected ImageElement? Find(int index) => (uint)index < (uint)mElements.Count ? mElements[index] : null;

    protected ImageElement? Find(string key) => mElements.Find(element => element.key == key);
}

/// <summary>A set of images, with the element that shows one of them.</summary>
public sealed class ImageSet : ImageSetOld
{
    Image uiImage => field ??= Object.Get<Image>()!;

    public void Apply(int index) => Show(Find(index));

    public void Apply(string key) => Show(Find(key));

    void Show(ImageElement? element) => (uiImage.Sprite, uiImage.Skin) = (element?.sprite, element?.skin ?? "");
}
