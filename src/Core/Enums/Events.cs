namespace Tyrmoria.Core;

/// <summary>The timed events of the portal.</summary>
public enum GameEventType { Unknown, Alchemy, FieldOfDreams }

/// <summary>The player's action that advances a quest of the field of dreams.</summary>
public enum FODEventQuestType
{
    Unknown, PvPWin, DungeonEnter, StartScout, StartSiege, MarketBuy, SpendCrystals, AttackBoss, HelpScout, CompleteTowerStage
}
