/*
 * Describes a battle by difficulty, mode, background and army, numbered from 0 as written, so a
 * member inserted in the middle shifts the later values.
 */
namespace Tyrmoria.Core;

/// <summary>
/// Count is 3, the number of difficulties, only while it stays last.
/// </summary>
public enum MissionDifficulty { Normal, Hard, VeryHard, Count }

public enum BattleMode { Campaign, Scout, Test, Pvp, Dungeon, WorldBoss, FriendPvP, Siege, DebugUnitsPreview, DefenseTactics, Tower }

public enum BattleBackgroundType
{
    Default, Field, Forest, ForestDem, City, Arena, Cave, Beach, Demon, Swamp, Ruins, Jungle, Mine, Undead
}

public enum PlayerArmyType { Default, Defense, Count }

/// <summary>What a floor of the tower requires of the heroes.</summary>
public enum TowerStageMissionConditionType { Race, Class, Rarity }
