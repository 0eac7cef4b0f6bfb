namespace Tyrmoria.Game;

/// <summary>
/// The music of a scene. It follows the player's setting, pauses for a fanfare, and never blocks the game: a piece that is still being generated starts as soon
/// as it is ready.
/// </summary>
sealed partial class BackMusic : Behaviour
{
    enum ClipState { NotLoaded, Loading, Loaded }

    const float Volume = 0.75f, FadeSeconds = 1;

    AudioSource m_AudioSource = null!;
    ClipState m_ClipState;
    string m_ClipPath = "", m_ClipName = "";
    Tween? m_Fade;
    Action? m_StopCallback;
    bool m_IsPaused, m_IsForceStopped, m_IsSilent, m_IsAdWatched;

    AudioSource Source => m_AudioSource ??= Object.Add(new AudioSource());

    /// <summary>Has an effect only before the first play; afterwards the piece stays the same.</summary>
    public void SetMusicPath(string path)
    {
        if (m_ClipState == ClipState.NotLoaded) m_ClipPath = path;
    }

    /// <param name="force">plays the music even after a forced stop</param>
    public void Play(bool force)
    {
        if (m_IsForceStopped && !force) return;
        m_IsForceStopped = false;
        if (!LocalGameState.IsMusicEnabled) return;
        switch (m_ClipState)
        {
            case ClipState.NotLoaded:
                m_ClipState = ClipState.Loading;
                m_ClipName = Audio.Resolve(m_ClipPath);
                // The music is generated before the sounds of other scenes. The sounds of this scene are requested after it, and so come first.
                Audio.Store?.Prepare(m_ClipName, soon: true);
                break;
            // During a fanfare there is nothing to do: the music returns by itself.
            case ClipState.Loaded when !m_IsPaused:
                EndFade();
                m_StopCallback = null;
                Mute(false);
                Source.Volume = Volume;
                if (!Source.IsPlaying) Source.Play();
                break;
        }
    }

    /// <param name="force">stops the music for good: only a forced play starts it again</param>
    /// <param name="stopCallback">runs when the music is silent; never if it is played again before that</param>
    public void Stop(bool force, Action? stopCallback)
    {
        m_IsForceStopped |= force;
        m_StopCallback += stopCallback;
        bool isHeard = m_ClipState == ClipState.Loaded && !Source.Muted;
        EndFade();
        if (isHeard && GameTime.TimeScale > 0) m_Fade = FadeTo(0).OnEnd(Silence);
        else Silence();
    }

    void Silence()
    {
        Source.Stop();
        Mute(true);
        Action? whoWaits = m_StopCallback;
        m_StopCallback = null;
        whoWaits?.Invoke();
    }

    void Mute(bool isSilent)
    {
        m_IsSilent = isSilent;
        Source.Muted = m_IsSilent || m_IsAdWatched;
    }

    /// <summary>Pauses the music for a fanfare of this many seconds.</summary>
    public void Pause(float duration)
    {
        if (!LocalGameState.IsMusicEnabled || m_ClipState != ClipState.Loaded || Source.Muted || m_IsPaused || m_IsForceStopped) return;
        EndFade();
        m_IsPaused = true;
        m_Fade = new Sequence()
            .Append(FadeTo(0))
            .AppendCallback(() => Mute(true))
            .AppendInterval(duration)
            .AppendCallback(() => Mute(false))
            .Append(FadeTo(Volume))
            .InRealTime().OnEnd(() => m_IsPaused = false);
    }

    // In real time, because the fade must also end if the game is paused meanwhile.
    Tween FadeTo(float volume) => Tweens.To(FadeSeconds, () => Source.Volume, value => Source.Volume = value, volume).InRealTime();

    void EndFade()
    {
        m_Fade?.Kill();
        m_Fade = null;
        m_IsPaused = false;
    }

    protected override void Update()
    {
        if (m_ClipState != ClipState.Loading) return;
        // Requested again, because a scene that used the same piece before may have released it meanwhile.
        Audio.Store?.Prepare(m_ClipName);
        if (Audio.Store?.IsReady(m_ClipName) != true) return;
        m_ClipState = ClipState.Loaded;
        Source.Clip = m_ClipPath;
        Play(force: false);
    }

    [Listens(typeof(LocalGameState), nameof(LocalGameState.OnMusicSettingsChanged))]
    void OnMusicSettingsChanged()
    {
        if (LocalGameState.IsMusicEnabled) Play(force: false);
        else Stop(force: false, null);
    }

    /// <summary>Mutes the music while an advertising video plays, even if it is started or stopped meanwhile.</summary>
    public void OnAdStartWatch() => WatchAd(true);
    public void OnAdEndWatch() => WatchAd(false);

    void WatchAd(bool isWatched)
    {
        m_IsAdWatched = isWatched;
        Mute(m_IsSilent);
    }

    protected override void OnDestroyed()
    {
        EndFade();
        if (m_ClipState != ClipState.NotLoaded) Audio.Store?.Forget(m_ClipName);
    }
}
