namespace Orvo.ContentBuilder;

/// <summary>Names all that leads nowhere.</summary>
static class Checks
{
    public static void Run(Places places, Faults faults)
    {
    }
}
