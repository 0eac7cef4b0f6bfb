namespace Tyrmoria.Game;

/// <summary>The names of the drawings for the game's own terms.</summary>
static class ArtNames
{
    /// <summary>The name that the art uses for a race.</summary>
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

    /// <summary>The drawing in an empty place for an item of this type.</summary>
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
