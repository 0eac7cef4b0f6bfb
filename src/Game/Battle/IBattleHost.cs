using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>What the battle scene asks of the player's state and of the rest of the client.</summary>
interface IBattleHost
{
    /// <summary>The player's own list, not a copy: the battle's changes to it are permanent.</summary>
    IReadOnlyList<ISquad> GetArmy(PlayerArmyType type);

    /// <summary>Stays as it is for the next battles.</summary>
    bool IsAutoBattleOn { get; set; }
    bool IsBattleSpeedUpped { get; set; }
    bool ShowHpBar { get; set; }

    IServerApiService ServerApi { get; }
    IGameService Game { get; }

    /// <summary>Sets the flags of tutorial battles before anything has begun.</summary>
    void PrepareBattle(Contexts contexts) => BattleLessons.Prepare(contexts);

    /// <summary>Lets the player arrange the army. The battle waits in <see cref="BattleState.TacticsSetup"/> until that is done.</summary>
    void ShowTactics(Contexts contexts);

    void ShowResult(Contexts contexts, bool isVictory);

    // The battle's controls tell the tutorial what the player does.
    bool IsTutorialActive => TutorialManager.Instance.IsActive();

    /// <summary>The tutorial points at something; nothing may open over it.</summary>
    bool IsTutorialPageActive => TutorialPage.Instance.IsActive();
    void OnTacticsEntered() => TutorialManager.Instance.UpdateStep(TutorialStepType.TacticsEnter);
    void OnUltimatePressed() => TutorialManager.Instance.UpdateStep(TutorialStepType.UltimateButtonPress);

    void LoadScene(string scene);
}

/// <summary>A host without a player's profile, for battles that don't need one.</summary>
class QuietBattleHost : IBattleHost
{
    public virtual IReadOnlyList<ISquad> GetArmy(PlayerArmyType type) => [];
    public bool IsAutoBattleOn { get; set; }
    public bool IsBattleSpeedUpped { get; set; }
    public bool ShowHpBar { get; set; } = true;
    public virtual IServerApiService ServerApi { get; } = new SilentServerService();
    public virtual IGameService Game { get; } = new SilentGameService();

    /// <summary>The army fights as it stands, as soon as the field can be seen.</summary>
    public virtual void ShowTactics(Contexts contexts)
    {
        if (contexts.meta.missionConfig.value.Mode() == BattleMode.DebugUnitsPreview)
        {
            // Removes the places, because this line-up can only be looked at.
            contexts.spawnSector.isClearSectors = true;
            return;
        }
        new Sequence().AppendInterval(StageSplash.FadeFromSeconds).AppendCallback(() =>
        {
            if (contexts.gameState is not { hasState: true, state.Value: BattleState.TacticsSetup }) return;
            PreloadAssetsLogic.ParseSummons(contexts, []);
            contexts.spawnSector.isClearSectors = true;
            contexts.gameState.isSpeedUpSimulation = IsBattleSpeedUpped;
            contexts.gameState.ReplaceStateToChange(BattleState.TacticsExit);
        });
    }

    public virtual void ShowResult(Contexts contexts, bool isVictory) => UIManager.Instance?.GetDialog<BattleResultDialog>()?.Show(contexts, isVictory);

    public virtual void LoadScene(string scene)
    {
        if (!Scenes.IsKnown(scene)) FrameLoop.Quit();
        else if (UIManager.Instance is { } game) game.LoadScene(scene);
        else Scenes.Load(scene);
    }
}
