namespace Orvo.Runtime;

/// <summary>A group of sounds with a common volume.</summary>
public sealed class SoundGroup(SoundGroup? above = null)
{
    /// <summary>The volume in decibels at and below which a group is mute.</summary>
    public const float Silence = -80;

    float volume;
    float factor = 1;

    /// <summary>The group's volume in decibels: 0 leaves sounds as they are, -6 halves them.</summary>
    public float Volume
    {
        get => volume;
        set
        {
            volume = value;
            factor = value <= Silence ? 0 : MathF.Pow(10, value / 20);
        }
    }

    internal float Factor => factor * (above?.Factor ?? 1);
}
