// The records of answers. Where a group of requests or a class of the game has the same name, write Net.Struct.Deck.
global using Orvo.Game.Net.Struct;

// The game has classes of its own with these names; .NET's are reached by these.
global using SysMath = System.Math;
global using SysRange = System.Range;
global using SysVersion = System.Version;
