using System.Collections;

namespace Tyrmoria.Game;

/// <summary>The music of the castle or of the map. It fades away while the next scene opens, and in the castle it steps aside for fanfares.</summary>
sealed class SceneMusic(string scene, BackMusic music) : Behaviour
{
    const float Rest = 1;

    static int s_LastClipIndex = -1;

    /// <summary>By turns, one of its two pieces for each visit.</summary>
    public static void PlayCastle()
    {
        s_LastClipIndex = s_LastClipIndex < 0 ? Chance.Dice.Next(2) : 1 - s_LastClipIndex;
        Play(SceneNames.Castle, $"Music/castle_background_{s_LastClipIndex}");
    }

    public static void PlayMap() => Play(SceneNames.Map, "Music/map_background");

    static void Play(string scene, string piece)
    {
        Node home = new($"music of {scene}") { OutlivesScene = true };
        BackMusic music = home.Add(new BackMusic());
        music.SetMusicPath(piece);
        music.Play(force: false);
        home.Add(new SceneMusic(scene, music));
    }

    protected override void OnEnabled()
    {
        Scenes.ActiveChanged += OnSceneLoaded;
        if (scene != SceneNames.Castle) return;
        BaseDialog.OnDialogShow += OnDialogShown;
        UnitInfo.OnRankChanged += OnRankChanged;
    }

    protected override void OnDisabled()
    {
        Scenes.ActiveChanged -= OnSceneLoaded;
        BaseDialog.OnDialogShow -= OnDialogShown;
        UnitInfo.OnRankChanged -= OnRankChanged;
    }

    void OnSceneLoaded(string name)
    {
        if (name != scene) music.Stop(force: true, () => StartRoutine(Leave()));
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

    void StepAside(string fanfare) => music.Pause(SoundController.GetSoundLength(fanfare));
}
