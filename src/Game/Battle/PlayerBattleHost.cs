using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The host of the player's own battles: they use the player's armies and are reported to the server.</summary>
class PlayerBattleHost : IBattleHost
{
    static PlayerProfile Player => PlayerProfile.Instance;

    public IReadOnlyList<ISquad> GetArmy(PlayerArmyType type) => (IReadOnlyList<ISquad>?)Player.GetArmy(type)?.m_Squads ?? [];

    /// <summary>
    /// Off during a lesson, which waits for the player to cast an ultimate by hand. Auto may still be on from somebody else who has played on this machine.
    /// </summary>
    public bool IsAutoBattleOn { get => Player.m_IsAutoBattleOn && !TutorialManager.Instance.IsActive(); set => Player.m_IsAutoBattleOn = value; }
    public bool IsBattleSpeedUpped
    {
        get => IsOnlyWatched ? Player.IsWatchingSpeedUpped : Player.m_IsBattleSpeedUpped;
        set
        {
            if (IsOnlyWatched) Player.IsWatchingSpeedUpped = value;
            else Player.m_IsBattleSpeedUpped = value;
        }
    }

    static bool IsOnlyWatched => UIManager.Instance?.BattleContexts is { } battle && !BattleLogic.IsAutoBattleChangeAllowed(battle);

    public bool ShowHpBar { get => Player.m_ShowHpBar; set => Player.m_ShowHpBar = value; }

    public virtual IServerApiService ServerApi { get; } = new EngineServerApiService();
    public virtual IGameService Game { get; } = new EngineGameService();

    public virtual void ShowTactics(Contexts contexts) => Tactics.Open(contexts);

    public virtual void ShowResult(Contexts contexts, bool isVictory) => EndBattleController.Show(contexts);

    /// <summary>Leaves a battle that the server has refused to start.</summary>
    public static void TurnAway()
    {
        Map.ReturnFromFight();
        UIManager.Instance?.LoadScene(UIManager.BeforeBattleLastSceneName ?? SceneNames.Castle);
    }

    public virtual void LoadScene(string scene)
    {
        Player.GetArmy(PlayerArmyType.Default)?.TakeUsualPlaces();
        UIManager.Instance?.LoadScene(scene);
    }
}
