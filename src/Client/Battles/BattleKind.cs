using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>
/// What one kind of battle tells the server at its start and end, and what its answers change for the player. A new kind is a
/// class and a line here; nothing else has to ask which kind a battle is of.
/// </summary>
public abstract class BattleKind
{
    /// <summary>Tests and line-ups don't count, so the server isn't asked.</summary>
    sealed class Unreported : BattleKind;

    static readonly BattleKind s_Unreported = new Unreported();
    static readonly Dictionary<BattleMode, BattleKind> s_Kinds = new()
    {
        [BattleMode.Campaign] = new CampaignKind(),
        [BattleMode.Pvp] = new ArenaKind(),
        [BattleMode.FriendPvP] = new FriendlyKind(),
        [BattleMode.Dungeon] = new DungeonKind(),
        [BattleMode.Tower] = new TowerKind(),
        [BattleMode.Scout] = new ScoutKind(),
        [BattleMode.WorldBoss] = new WorldBossKind(),
        [BattleMode.Siege] = new SiegeKind(),
    };

    public static BattleKind Of(IMissionConfig mission) => mission.IsTestMode ? s_Unreported : s_Kinds.GetValueOrDefault(mission.Mode(), s_Unreported);

    /// <summary>The power of the last stage, which is the hardest; null when it isn't known.</summary>
    public virtual double? GetEnemyPower(IMissionConfig mission) =>
        mission.GetEnemies(mission.MaxStages())?.OfType<SquadData>().Sum(static squad => squad.GetSquadPower());

    public virtual void Start(BattleStart start) => start.Load();
    public virtual void End(BattleEnd end) => end.Store(null);
}
