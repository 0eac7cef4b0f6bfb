namespace Tyrmoria.Game;

/// <summary>How loud the player wants music and sounds, from 0 to 100. Whether they are heard at all is a switch of its own.</summary>
static class Volumes
{
    public static int Music { get => Read(GlobalPlayerPrefKey.music_volume); set => Write(GlobalPlayerPrefKey.music_volume, value); }
    public static int Sounds { get => Read(GlobalPlayerPrefKey.sound_volume); set => Write(GlobalPlayerPrefKey.sound_volume, value); }

    /// <summary>Applies the saved volumes.</summary>
    public static void Apply()
    {
        Audio.SetVolume(SoundBus.Music, Gain(Music));
        foreach (SoundBus bus in (SoundBus[])[SoundBus.Battle, SoundBus.Interface, SoundBus.Jingle]) Audio.SetVolume(bus, Gain(Sounds));
    }

    /// <summary>A sound that is 10 dB softer seems half as loud. With this curve that is the middle of the range.</summary>
    static float Gain(int volume) => MathF.Pow(volume / 100f, 5 / 3f);

    static int Read(string key) => Math.Clamp(LocalPlayerPrefs.GetGlobalInt(key, 100), 0, 100);

    static void Write(string key, int value)
    {
        LocalPlayerPrefs.SetGlobalInt(key, value);
        Apply();
    }
}
