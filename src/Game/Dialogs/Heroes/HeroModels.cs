using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>What the hero dialog shows of a hero, owned or not. The player's state fills it.</summary>
public sealed record HeroModel(string Name, string Figure, UnitRace Race, BattleRole Role)
{
    public Rarity Rarity { get; init; } = Rarity.Common;
    public int Rank { get; init; } = 1;
    public int Level { get; init; } = 1;
    public long Power { get; init; }

    /// <summary>One of the player's own, not a preview of a kind.</summary>
    public bool IsAvailable { get; init; } = true;

    public LevelUpModel LevelUp { get; init; } = new(0, 0);
    public IReadOnlyDictionary<EquipmentType, ItemLook> Equipment { get; init; } = new Dictionary<EquipmentType, ItemLook>();
    public IReadOnlyList<SetModel> Sets { get; init; } = [];

    /// <summary>What fits each slot and is not worn by this hero.</summary>
    public IReadOnlyDictionary<EquipmentType, EquipmentModel[]> Candidates { get; init; } = new Dictionary<EquipmentType, EquipmentModel[]>();

    public AbilityModel? AutoAttack { get; init; }
    public AbilityModel? Cast0 { get; init; }
    public AbilityModel? Cast1 { get; init; }
    public AbilityModel? Ultimate { get; init; }
    public IReadOnlyDictionary<AttributeType, string> Attributes { get; init; } = new Dictionary<AttributeType, string>();
    public string Title { get; init; } = "";
    public string History { get; init; } = "";
}

public enum LevelUpLimit { None, NeedsRank, Highest }

/// <summary>The price of the next level, and what the player lacks for it.</summary>
public sealed record LevelUpModel(long Gold, long Dust, long OwnedDust = 0, LevelUpLimit Limit = LevelUpLimit.None, bool LacksGold = false, bool LacksDust = false);

public sealed record AbilityModel(string Name, string Icon, int Level, Rarity Rarity, string Description, string AtLevel = "");

public sealed record SetModel(string Icon, string Description);

public sealed record EquipmentModel(string Name, ItemLook Item, string MainAttribute);
