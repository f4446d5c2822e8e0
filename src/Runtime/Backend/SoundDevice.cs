using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Orvo.Runtime;

/// <summary>Writes the next sample frames, with left and right interleaved.</summary>
delegate void SoundMaker(Span<float> output);

/// <summary>
/// The system's audio device. It pulls samples on its own thread, and follows the system when headphones are plugged in or the
/// device is lost.
/// </summary>
sealed unsafe class SoundDevice : IDisposable
{
    readonly SoundMaker make;
    readonly float[] buffer = new float[4096];
    GCHandle self;
    SDL_AudioStream* stream;

    SoundDevice(SoundMaker make) => this.make = make;

    /// <summary>Opens the default device; null and an error text if there is none.</summary>
    public static SoundDevice? Open(int rate, SoundMaker make, out string error)
    {
        error = "";
        var device = new SoundDevice(make);
        device.self = GCHandle.Alloc(device);
        var kind = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = rate };
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            device.stream = SDL_OpenAudioDeviceStream(
                SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &kind, &Fill, GCHandle.ToIntPtr(device.self));
        if (device.stream != null && SDL_ResumeAudioStreamDevice(device.stream))
            return device;
        error = SDL_GetError() ?? "no device";
        device.Dispose();
        return null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint self, SDL_AudioStream* stream, int wanted, int total)
    {
        var device = (SoundDevice)GCHandle.FromIntPtr(self).Target!;
        while (wanted > 0)
        {
            int count = Math.Min(device.buffer.Length, (wanted + 7) / 8 * 2); // bytes to floats, whole sample frames
            var next = device.buffer.AsSpan(0, count);
            try
            {
                device.make(next);
            }
            catch (Exception)
            {
                next.Clear(); // nothing may be thrown into the system's thread: it would end the program
            }
            fixed (float* floats = device.buffer)
                SDL_PutAudioStreamData(stream, (nint)floats, count * sizeof(float));
            wanted -= count * sizeof(float);
        }
    }

    public void Dispose()
    {
        if (stream != null)
            SDL_DestroyAudioStream(stream);
        stream = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        if (self.IsAllocated)
            self.Free();
    }
}
