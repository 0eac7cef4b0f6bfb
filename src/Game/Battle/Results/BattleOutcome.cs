using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// What the player is shown after one kind of battle, and where to go from there. A
/// new kind needs a class and a line in the table below; the dialogs don't know the kinds.
/// </summary>
abstract class BattleOutcome
{
    /// <summary>For tests and line-ups: only says who has won.</summary>
    sealed class Plain : BattleOutcome
    {
        protected override ResultScreen Victory(Contexts contexts) => new() { Text = "", BottomRight = ResultButton.ToBase() };
        protected override ResultScreen Defeat(Contexts contexts) => new() { Text = Localization.Get("defeat_hint"), BottomRight = ResultButton.ToBase() };
    }

    static readonly BattleOutcome s_Plain = new Plain();
    static readonly Dictionary<BattleMode, BattleOutcome> s_Kinds = new()
    {
        [BattleMode.Campaign] = new CampaignOutcome(),
        [BattleMode.Dungeon] = new DungeonOutcome(),
        [BattleMode.Tower] = new TowerOutcome(),
        [BattleMode.Pvp] = new ArenaOutcome(),
        [BattleMode.FriendPvP] = new FriendlyOutcome(),
        [BattleMode.WorldBoss] = new WorldBossOutcome(),
        [BattleMode.Siege] = new SiegeOutcome(),
        [BattleMode.Scout] = new ScoutOutcome(),
    };

    public static BattleOutcome Of(Contexts contexts) => s_Kinds.GetValueOrDefault(contexts.meta.missionConfig.value.Mode(), s_Plain);

    public void Show(Contexts contexts)
    {
        if (contexts.gameState.gameOver.Victory) UIManager.Instance?.GetDialog<VictoryDialog>()?.Show(Victory(contexts));
        else UIManager.Instance?.GetDialog<DefeatDialog>()?.Show(Defeat(contexts));
    }

    /// <summary>What a retreat costs now, and what the player keeps. It is shown before the decision.</summary>
    public virtual string PriceOfRetreat(Contexts contexts) => Localization.Get("retreat_free");

    protected abstract ResultScreen Victory(Contexts contexts);
    protected abstract ResultScreen Defeat(Contexts contexts);
}
