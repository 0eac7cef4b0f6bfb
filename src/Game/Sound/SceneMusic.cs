using System.Collections;

namespace Tyrmoria.Game;

/// <summary>
/// The music of the castle or of the map. It fades out while the next scene opens, and the castle's music pauses for fanfares. After a fight the castle's music
/// begins with the result, and goes on when the player returns to the castle.
/// </summary>
sealed class SceneMusic(string scene, BackMusic music) : Behaviour
{
    const float Rest = 1;

    /// <summary>
    /// For so many seconds the music overlaps a fanfare: it fades out at its beginning and returns during its echo. Otherwise there would be a gap.
    /// </summary>
    const float Overlap = 2.4f;

    static int? s_NextPiece;
    static SceneMusic? s_Current;

    readonly string m_Scene = scene;

    /// <summary>The music has started before its scene is open, so the change to that scene doesn't end it.</summary>
    bool m_IsAhead = Scenes.ActiveName != scene;

    /// <summary>Plays one of the castle's two pieces, in turns for each visit.</summary>
    public static void PlayCastle()
    {
        PlayAfterFight();
        s_NextPiece = 1 - s_NextPiece;
    }

    public static void PlayAfterFight() => Play(SceneNames.Castle, $"Music/castle_background_{s_NextPiece ??= Chance.Dice.Next(2)}");

    public static void PlayMap() => Play(SceneNames.Map, "Music/map_background");

    static void Play(string scene, string piece)
    {
        if (s_Current?.m_Scene == scene) return;
        Node home = new($"music of {scene}") { OutlivesScene = true };
        BackMusic music = home.Add(new BackMusic());
        music.SetMusicPath(piece);
        music.Play(force: false);
        s_Current = home.Add(new SceneMusic(scene, music));
    }

    /// <summary>Fades the music out, because another fight begins.</summary>
    public static void Stop() => s_Current?.FadeAway();

    protected override void OnEnabled()
    {
        Scenes.ActiveChanged += OnSceneLoaded;
        if (m_Scene != SceneNames.Castle) return;
        BaseDialog.OnDialogShow += OnDialogShown;
        UnitInfo.OnRankChanged += OnRankChanged;
    }

    protected override void OnDisabled()
    {
        if (s_Current == this) s_Current = null;
        Scenes.ActiveChanged -= OnSceneLoaded;
        BaseDialog.OnDialogShow -= OnDialogShown;
        UnitInfo.OnRankChanged -= OnRankChanged;
    }

    void OnSceneLoaded(string name)
    {
        if (name == m_Scene) m_IsAhead = false;
        else if (!m_IsAhead || name != SceneNames.SceneLoader) FadeAway();
    }

    void FadeAway()
    {
        if (s_Current == this) s_Current = null;
        music.Stop(force: true, () => StartRoutine(Leave()));
    }

    IEnumerator Leave()
    {
        yield return Wait.RealSeconds(Rest);
        Object.Destroy();
    }

    void OnDialogShown(BaseDialog dialog)
    {
        if (dialog is VictoryDialog) StepAside("Sounds/UI/jingle_win");
        else if (dialog is NewHeroDialog) StepAside("Sounds/UI/common_hero_scroll");
    }

    void OnRankChanged(UnitInfo _) => StepAside("Sounds/UI/sfx_rankup");

    /// <summary>Pauses the music for a fanfare, unless the player has switched the sounds off: then no fanfare is heard.</summary>
    void StepAside(string fanfare)
    {
        if (SoundController.IsHeard) music.Pause(Math.Max(0, SoundController.GetSoundLength(fanfare) - Overlap));
    }
}
