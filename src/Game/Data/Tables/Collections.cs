namespace Orvo.Game;

public sealed class SoundDataCollection() : DataCollection<SoundDataCollection, string, SoundData>(nameof(SoundData.id));

public sealed class EffectDataCollection() : DataCollection<EffectDataCollection, string, EffectData>(nameof(EffectData.name));
