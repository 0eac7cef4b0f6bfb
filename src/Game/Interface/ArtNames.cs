namespace Tyrmoria.Game;

/// <summary>The drawings that stand for the game's own words.</summary>
static class ArtNames
{
    /// <summary>The people's name in the art's colours.</summary>
    public static string People(UnitRace race) => race is UnitRace.Unknown or UnitRace.Count ? "human" : race.ToString().ToLowerInvariant();

    public static string? Attribute(AttributeType attribute) => attribute switch
    {
        AttributeType.Hp => "i_attr_health",
        AttributeType.Atk => "i_attr_attack",
        AttributeType.Def => "i_attr_defence",
        AttributeType.Acc => "i_attr_accuracy",
        AttributeType.Fort => "i_attr_resistance",
        AttributeType.CritChance => "i_attr_crit",
        AttributeType.CritMult => "i_attr_crit_damage",
        AttributeType.As => "i_attr_speed",
        AttributeType.Ms => "i_attr_pace",
        AttributeType.Mana => "i_attr_mana",
        _ => null,
    };

    /// <summary>What an empty place for an item waits for.</summary>
    public static string Slot(EquipmentType slot) => slot switch
    {
        EquipmentType.Head => "i_helm",
        EquipmentType.Hands => "i_gloves",
        EquipmentType.Body => "i_armor",
        EquipmentType.Legs => "i_boots",
        EquipmentType.Weapon => "i_sword",
        _ => "i_amulet",
    };
}
