namespace Tyrmoria.Game;

public enum ButtonSoundType { SimpleButton = 0, CrystalButton = 1 }

/// <summary>Plays the sounds of the interface. There is one instance for the whole run.</summary>
sealed class SoundController : Behaviour
{
    const string VictoryFanfare = "Sounds/UI/jingle_win";

    public static SoundController? Instance { get; private set; }

    public static bool IsHeard => LocalGameState.IsSoundsEnabled && Volumes.Sounds > 0;

    AudioSource m_AudioSource = null!;

    public static void Create() => new SceneObject("sounds") { OutlivesScene = true }.Add(new SoundController());

    protected override void OnCreated()
    {
        Instance = this;
        m_AudioSource = Object.Add(new AudioSource());
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void PlaySound(string path)
    {
        if (LocalGameState.IsSoundsEnabled) m_AudioSource.PlayOneShot(path, NeedSetVolumeScaleForSound(path) ? 0.5f : 1);
    }

    static bool NeedSetVolumeScaleForSound(string path) => path == VictoryFanfare;

    public void PlayButtonSound(ButtonSoundType type)
    {
        if (PathOf(type) is { } path) PlaySound(path);
    }

    internal static string? PathOf(ButtonSoundType type) => type switch
    {
        ButtonSoundType.SimpleButton => "Sounds/UI/Buttons/button_push",
        ButtonSoundType.CrystalButton => "Sounds/UI/Buttons/push_button_diamond",
        _ => null,
    };

    /// <summary>The length in seconds; 0 for a sound that is missing or not ready, so that the caller doesn't wait for it.</summary>
    public static float GetSoundLength(string path) => Audio.Length(path);
}
