namespace Orvo.Runtime;

/// <summary>
/// The data that the renderer keeps for one camera: the instances that it saw last, so that only changes are packed again.
/// </summary>
sealed class CameraFrame(Gpu gpu) : IDisposable
{
    ViewVolume packed;
    int packedStamp = -1;

    public ViewPack Still { get; } = new(gpu.MakeBuffer(BufferKind.Texels));
    public ViewPack Lively { get; } = new(gpu.MakeBuffer(BufferKind.Texels));
    public SheetPen Pen { get; } = new(gpu, gpu.MakeBuffer(BufferKind.Vertices), gpu.MakeBuffer(BufferKind.Indices));

    /// <summary>Packs the moving instances, and the still ones if the camera or one of them has changed.</summary>
    public void Pack(ScenePicture picture, in ViewVolume volume)
    {
        if (packedStamp != picture.StillStamp || packed != volume)
        {
            Still.Pack(picture.Crowds, lively: false, volume);
            Still.Upload();
            (packed, packedStamp) = (volume, picture.StillStamp);
        }
        Lively.Pack(picture.Crowds, lively: true, volume);
    }

    public void Dispose()
    {
        Still.Buffer.Dispose();
        Lively.Buffer.Dispose();
        Pen.Dispose();
    }
}
