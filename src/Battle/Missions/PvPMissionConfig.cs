namespace Tyrmoria.Battle;

/// <summary>The data of another player that the battle needs.</summary>
public interface IOpponent
{
    /// <summary>Shown as the player wrote it.</summary>
    string Name => "";

    IReadOnlyList<ISquad> Squads { get; }
}

public enum PvpBattleType { Default, Revenge, Friend }

/// <summary>The player's army against that of another player.</summary>
public sealed class PvPMissionConfig(IOpponent opponentInfo, float timeLimit, PvpBattleType pvpBattleType) : MissionConfig
{
    public IOpponent OpponentInfo => opponentInfo;
    public PvpBattleType PvpBattleType => pvpBattleType;

    /// <summary>The server's id of this battle, and of the one that it avenges.</summary>
    public string? BattleId { get; set; }
    public string? RevengeBattleId { get; set; }

    public override BattleMode Mode() => pvpBattleType == PvpBattleType.Friend ? BattleMode.FriendPvP : BattleMode.Pvp;
    public override BattleBackgroundType FieldBackground() => BattleBackgroundType.Arena;
    public override int MaxStages() => 1;
    public override float StageTimeLimit(int stageNumber) => timeLimit;
}
