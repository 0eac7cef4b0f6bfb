using SDL;
using static SDL.SDL3;

namespace Tyrmoria.Engine;

/// <summary>The machine's sound device. The system mixes the lines by itself.</summary>
public sealed unsafe class SdlAudioOutput : IAudioOutput
{
    readonly SDL_AudioDeviceID m_Device;

    SdlAudioOutput(SDL_AudioDeviceID device) => m_Device = device;

    /// <summary>The sound device, or silence where there is none.</summary>
    public static IAudioOutput Open()
    {
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            SDL_AudioDeviceID device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
            if (device != 0) return new SdlAudioOutput(device);
        }
        Log.Info($"No sound device, the game is silent: {SDL_GetError()}");
        return new SilentOutput();
    }

    public bool IsPaused
    {
        set
        {
            if (value) SDL_PauseAudioDevice(m_Device);
            else SDL_ResumeAudioDevice(m_Device);
        }
    }

    public IAudioLine OpenLine()
    {
        SDL_AudioSpec format = new() { format = SDL_AUDIO_S16, channels = 2, freq = SoundClip.Rate };
        SDL_AudioStream* stream = SDL_CreateAudioStream(&format, null);
        if (stream is null || !SDL_BindAudioStream(m_Device, stream))
        {
            Log.Warning($"A sound cannot be played: {SDL_GetError()}");
            if (stream is not null) SDL_DestroyAudioStream(stream);
            return new SilentOutput().OpenLine();
        }
        return new Line(stream);
    }

    public void Dispose()
    {
        SDL_CloseAudioDevice(m_Device);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    sealed class Line(SDL_AudioStream* stream) : IAudioLine
    {
        SDL_AudioStream* m_Stream = stream;

        public void Put(ReadOnlySpan<short> samples)
        {
            fixed (short* data = samples) SDL_PutAudioStreamData(m_Stream, (nint)data, samples.Length * sizeof(short));
        }

        public void Clear() => SDL_ClearAudioStream(m_Stream);
        public float Gain { set => SDL_SetAudioStreamGain(m_Stream, value); }
        public float Speed { set => SDL_SetAudioStreamFrequencyRatio(m_Stream, value); }
        public float Waiting => SDL_GetAudioStreamQueued(m_Stream) / (2f * sizeof(short) * SoundClip.Rate);

        public void Dispose()
        {
            if (m_Stream is null) return;
            SDL_DestroyAudioStream(m_Stream);
            m_Stream = null;
        }
    }
}
