namespace Orvo.ContentBuilder;

/// <summary>Lets one build at a time write: two programs may be built side by side.</summary>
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
