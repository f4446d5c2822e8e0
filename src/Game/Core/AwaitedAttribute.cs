namespace Orvo.Game;

/// <summary>Marks a placeholder: it has its final signature, but does nothing yet or gives a constant answer.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property)]
public sealed class AwaitedAttribute : Attribute;
