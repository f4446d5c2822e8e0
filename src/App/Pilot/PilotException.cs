namespace Orvo.App;

/// <summary>Something that a person could not have done here either.</summary>
public sealed class PilotException(string message) : Exception(message);
