namespace Tyrmoria.Engine;

/// <summary>Where sound comes from in the scene: one looping piece, and any number of short sounds.</summary>
public sealed class AudioSource : Behaviour
{
    bool m_Wanted;
    bool m_IsLooping;

    /// <summary>The piece that <see cref="Play"/> starts.</summary>
    public string? Clip { get; set; }
    public float Volume { get; set; } = 1;
    public bool Muted { get; set; }

    /// <summary>-1 left, 1 right.</summary>
    public float Pan { get; set; }

    internal float HeardVolume => Muted ? 0 : Volume;

    /// <summary>Also true while a piece is still being rendered: it starts as soon as it is ready.</summary>
    public bool IsPlaying => m_Wanted || Audio.IsPlaying(this);

    public void Play()
    {
        m_Wanted = Clip is not null;
        Update();
    }

    public void PlayOneShot(string address, float volume = 1)
    {
        if (!Muted) Audio.Play(this, address, volume, Pan, loops: false);
    }

    public void Stop()
    {
        m_Wanted = m_IsLooping = false;
        Audio.StopOf(this);
    }

    protected override void Update()
    {
        if (m_Wanted && !m_IsLooping) m_IsLooping = Audio.Play(this, Clip!, 1, 0, loops: true) is not null;
    }

    protected override void OnDisabled() => Stop();
}
