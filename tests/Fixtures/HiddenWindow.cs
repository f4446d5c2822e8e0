using Orvo.Runtime;

namespace Orvo.Fixtures;

/// <summary>
/// A window without a screen, for tests that look at pictures. On a machine that cannot draw without a screen they are skipped,
/// and name the packages that it lacks.
/// </summary>
public static class HiddenWindow
{
    public static Window Open(int width = 64, int height = 64)
    {
        try
        {
            return new Window("Orvo", width, height, hidden: true);
        }
        catch (NoWindowException fault)
        {
            Assert.Skip(fault.Message);
            throw;
        }
    }

    /// <summary>Skips a test that opens such windows by itself, or in another process.</summary>
    public static void Need() => Open().Dispose();
}
