// The game has classes of its own with these names; .NET's are reached by these.
global using SysMath = System.Math;
global using SysRange = System.Range;
global using SysVersion = System.Version;
