namespace Orvo.ContentBuilder;

/// <summary>A lock that lets one content build write at a time, as two programs may be built in parallel.</summary>
static class Solo
{
    public static IDisposable Enter(string folder)
    {
        Directory.CreateDirectory(folder);
        string path = Path.Combine(folder, "lock");
        for (var until = DateTime.UtcNow.AddMinutes(2); ; Thread.Sleep(50))
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (DateTime.UtcNow < until)
            {
            }
    }
}
