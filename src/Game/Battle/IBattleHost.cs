using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>What the battle scene asks of the player's state and of the rest of the client.</summary>
interface IBattleHost
{
    /// <summary>The player's own list: what the battle changes in it is changed for good.</summary>
    IReadOnlyList<ISquad> GetArmy(PlayerArmyType type);

    /// <summary>Kept from battle to battle.</summary>
    bool IsAutoBattleOn { get; set; }
    bool IsBattleSpeedUpped { get; set; }
    bool ShowHpBar { get; set; }

    IServerApiService ServerApi { get; }
    IGameService Game { get; }

    /// <summary>Tutorial battles set their flags here, before anything has begun.</summary>
    void PrepareBattle(Contexts contexts) { }

    // What the tutorial hears of the battle's controls.
    bool IsTutorialActive => false;
    void OnTacticsEntered() { }
    void OnUltimatePressed() { }

    void LoadScene(string scene);
}

/// <summary>Knows no player: for battles before there is one.</summary>
class QuietBattleHost : IBattleHost
{
    public virtual IReadOnlyList<ISquad> GetArmy(PlayerArmyType type) => [];
    public bool IsAutoBattleOn { get; set; }
    public bool IsBattleSpeedUpped { get; set; }
    public bool ShowHpBar { get; set; } = true;
    public virtual IServerApiService ServerApi { get; } = new SilentServerService();
    public virtual IGameService Game { get; } = new SilentGameService();

    public virtual void LoadScene(string scene)
    {
        if (Scenes.IsKnown(scene)) Scenes.Load(scene);
        else FrameLoop.Quit();
    }
}
