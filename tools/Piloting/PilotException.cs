namespace Orvo.Piloting;

/// <summary>A step of the pilot has failed: a person could not have done it either.</summary>
public sealed class PilotException(string message) : Exception(message);
