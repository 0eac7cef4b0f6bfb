/*
 * Decides which scene follows the loading screen and loads it. An interrupted dungeon is offered
 * first, then an interrupted siege; with neither, or without a dialog to ask in, Lessons picks the
 * scene. The player's answer goes through Recover, which either gives the battle up or prepares it
 * in GoOn, and then to Open. Open sets m_Loading, and from then on Update reports the progress and
 * ends the stage.
 */
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Opens the castle, the first battle or an interrupted one, behind the loading screen.</summary>
sealed class LoadGame(LoadingInfo m_LoadingInfo) : LoadingStage
{
    /// <summary>
    /// Null until Open has begun to load a scene, and null again once that scene is let in. Update
    /// does nothing in the meantime, so the stage can wait for the player's answer.
    /// </summary>
    SceneLoading? m_Loading;

    protected override void OnStart() => FreeSpace.Ensure(FreeSpace.ForGame, () =>
    {
        RecoverMissionDialog? question = UIManager.Instance?.GetDialog<RecoverMissionDialog>();
        if (m_LoadingInfo.InterruptedDungeon is { } dungeon && question is not null)
            question.ShowInterruptedDungeon(dungeon, goesOn => Recover(dungeon, goesOn));
        else if (m_LoadingInfo.InterruptedSiege is { } siege && question is not null) AskForSiege(siege, question);
        else Open(Lessons.ChooseFirstScene());
    });

    /// <summary>The place may not be open to the player any more. Then nothing is asked.</summary>
    void AskForSiege(InterruptedSiege siege, RecoverMissionDialog question) => GameRequest.SiegeGetEpisodeInfo(siege.Episode.Id,
        reply => question.ShowInterruptedSiege(siege.Episode, goesOn => Recover(siege with { TotalDamage = reply.GetDouble("total_damage") }, goesOn)),
        error =>
        {
            // A lost connection or session is handled in the same way for all requests.
            if (error is not ServerError { m_ServerErrorCode: > 0 } || error.DisableBugReportButton()) return false;
            // Only a refusal with a positive server code gets here. The siege is then passed over
            // without a question and without GiveUp.
            Open(Lessons.ChooseFirstScene());
            return true;
        });

    void Recover(InterruptedSiege siege, bool goesOn)
    {
        if (!goesOn) SiegeKind.GiveUp(siege.Episode.Id, siege.Token, () => Open(Lessons.ChooseFirstScene()));
        else SiegeManager.Instance.TryUpdateSeasonMapInfo(() => GoOn(() =>
        {
            // This runs only when GoOn calls the function, so the siege manager isn't touched if a
            // lesson comes first.
            SiegeManager.Instance.GoOnWithBattle(siege.Episode.Id, siege.Token, siege.TotalDamage, siege.Step);
            return new SiegeMissionConfig(siege.Episode.Id, siege.Mission, isFreeAttempt: true) { IsRestored = true };
        }));
    }

    void Recover(InterruptedDungeon dungeon, bool goesOn)
    {
        // The stage before the interrupted one is passed on: a dungeon left in stage 3 sends 2.
        if (!goesOn) DungeonKind.GiveUp(dungeon.Token, dungeon.Level.Id, dungeon.Stage - 1, () => Open(Lessons.ChooseFirstScene()));
        else GoOn(() =>
        {
            DungeonsManager.Instance.m_ActiveBattleToken = dungeon.Token;
            return new DungeonMissionConfig(dungeon.Level, dungeon.Save);
        });
    }

    /// <summary>A player who still has lessons to do begins with those.</summary>
    void GoOn(Func<IMissionConfig> battle)
    {
        string scene = Lessons.ChooseFirstScene();
        // If the lessons themselves begin in the battle scene, the function isn't called and
        // BattleToStart stays as it is. The battle scene opens either way.
        if (scene != SceneNames.Battle) BattleControllerBehaviour.BattleToStart = battle();
        Open(SceneNames.Battle);
    }

    void Open(string scene)
    {
        // A player who comes home shouldn't be greeted with an offer.
        PromoOffersManager.Instance.Rest();
        if (scene == SceneNames.Castle)
        {
            EventsManager.Instance.UpdateEvents(fullUpdate: true);
            PvpManager.Instance.TryUpdateSeasonInfo();
        }
        else
        {
            if (TutorialManager.Instance.IsStageRunning<FirstBattle>() && GameData.Instance.Global.PolicyUrl is { Length: > 0 } policy)
                PlatformPlugins.ShowPolicyAlert(policy);
            BattleScene.PaintAhead();
        }
        m_Loading = Scenes.LoadAsync(scene);
        // Holds the loaded scene back until Update allows the change.
        m_Loading.AllowsChange = false;
    }

    protected override void Update()
    {
        if (m_Loading is not { } loading) return;
        SetLocalProgress(loading.Progress);
        if (loading.Progress < SceneLoading.Ready) return;
        AutomaticRestart.Forget();
        loading.AllowsChange = true;
        // Cleared before Finish, so that a further Update returns at once and can't finish the
        // stage twice.
        m_Loading = null;
        Finish();
    }
}
