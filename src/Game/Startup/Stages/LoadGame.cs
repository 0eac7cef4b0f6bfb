using Tyrmoria.Battle;
using Tyrmoria.Client;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>Opens the castle, the first battle or one that was broken off, behind the loading screen.</summary>
sealed class LoadGame(LoadingInfo m_LoadingInfo) : LoadingStage
{
    SceneLoading? m_Loading;

    protected override void OnStart() => FreeSpace.Ensure(FreeSpace.ForGame, () =>
    {
        if (m_LoadingInfo.InterruptedDungeon is { } dungeon && UIManager.Instance?.GetDialog<RecoverMissionDialog>() is { } question) question.ShowInterruptedDungeon(dungeon, goesOn => Recover(dungeon, goesOn));
        else Open(Lessons.ChooseFirstScene());
    });

    void Recover(InterruptedDungeon dungeon, bool goesOn)
    {
        if (!goesOn)
        {
            DungeonKind.GiveUp(dungeon.Token, dungeon.Level.Id, dungeon.Stage - 1, () => Open(Lessons.ChooseFirstScene()));
            return;
        }
        // Whoever has lessons before him begins with those.
        if (Lessons.ChooseFirstScene() is var scene && scene == SceneNames.Battle)
        {
            Open(scene);
            return;
        }
        DungeonsManager.Instance.m_ActiveBattleToken = dungeon.Token;
        BattleControllerBehaviour.BattleToStart = new DungeonMissionConfig(dungeon.Level, dungeon.Save);
        Open(SceneNames.Battle);
    }

    void Open(string scene)
    {
        if (scene == SceneNames.Castle)
        {
            EventsManager.Instance.UpdateEvents(fullUpdate: true);
            PvpManager.Instance.TryUpdateSeasonInfo();
        }
        m_Loading = Scenes.LoadAsync(scene);
        m_Loading.AllowsChange = false;
    }

    protected override void Update()
    {
        if (m_Loading is not { } loading) return;
        SetLocalProgress(loading.Progress);
        if (loading.Progress < SceneLoading.Ready) return;
        AutomaticRestart.Forget();
        loading.AllowsChange = true;
        m_Loading = null;
        Finish();
    }
}
