namespace Tyrmoria.Game;

/// <summary>
/// Finds the pictures for the game's own terms. A picture is the name of a drawing, as an <see cref="Icon"/> takes it, or null if there is none.
/// </summary>
static class ResourcesHelper
{
    /// <summary>A new widget from the layout at this address, still hidden.</summary>
    public static Widget? GetTemplate(string? name) => string.IsNullOrEmpty(name) ? null : Layouts.Create(Assets.Addresses.NameOf(name), null, out _);

    public static string? GetSprite(string? name)
    {
        if (string.IsNullOrEmpty(name)) return null;
        string drawing = Assets.Addresses.NameOf(name);
        return ArtLibrary.Shared.HasIcon(drawing) ? drawing : null;
    }

    public static string? GetRaceIcon(UnitRace race, bool light) =>
        RaceName(race) is { } name ? GetSprite($"Art/icon/Races/{name}{(light ? "_light" : "")}") : null;
    public static string? GetRaceBonusIcon(UnitRace race) => RaceName(race) is { } name ? GetSprite($"Art/icon/Races/{name}_icon") : null;

    static string? RaceName(UnitRace race) => race is >= UnitRace.Human and <= UnitRace.Order ? race.ToString().ToLowerInvariant() : null;

    public static string? GetRoleIcon(BattleRole role, bool light)
    {
        string? name = role switch
        {
            BattleRole.Warrior => "dd",
            BattleRole.Tank => "tank",
            BattleRole.Support => "support",
            BattleRole.Archer => "archer",
            _ => null,
        };
        return name is null ? null : GetSprite($"Art/icon/Roles/{name}{(light ? " light" : "")}");
    }

    public static string? GetUnitAutoAttackIcon(UnitData unit)
    {
        string? attack = unit.BattleRole switch
        {
            BattleRole.Warrior or BattleRole.Tank => "melee",
            BattleRole.Support => "magic",
            BattleRole.Archer => "range",
            _ => null,
        };
        return attack is null || RaceName(unit.Race) is null ? null : GetSprite($"Art/icon/AutoAttack/{unit.Race}/{attack}");
    }

    /// <summary>The look of an item's <see cref="Cell"/>, which the interface draws by itself: each quality has a frame of its own.</summary>
    public static (int Rarity, bool Studded) GetItemBorder(ItemQuality quality) => quality switch
    {
        ItemQuality.None or ItemQuality.Common => (1, false),
        ItemQuality.Uncommon => (2, false),
        ItemQuality.VeryUncommon => (2, true),
        ItemQuality.Rare => (3, false),
        ItemQuality.Epic => (4, false),
        ItemQuality.BossT1 => (4, true),
        ItemQuality.Legendary => (5, false),
        ItemQuality.BossT2 => (5, true),
        _ => throw new ArgumentOutOfRangeException(nameof(quality), quality, "There is no frame for this quality"),
    };

    /// <summary>The colour of a hero's <see cref="Portrait"/>, from 1 to 5.</summary>
    public static int GetUnitFrame(Rarity rarity) => rarity is >= Rarity.Common and <= Rarity.Legendary ? 1 + (int)rarity : 1;

    /// <summary>The name of the place that a battle is fought in.</summary>
    public static string GetBattleBackground(BattleBackgroundType backgroundType) => Assets.Addresses.NameOf(Grounds.AddressOf(backgroundType));

    /// <param name="isMineOpened">whether the player has opened the mine, which then has a picture of its own</param>
    public static string? GetBuildingSprite(BaseBuildingType buildingType, bool repaired, bool isMineOpened = false)
    {
        if (buildingType == BaseBuildingType.mine && isMineOpened) return GetSprite("Art/base/buildings/base_mine3");
        string? name = buildingType switch
        {
            BaseBuildingType.castle => "castle",
            BaseBuildingType.academy => "academy",
            BaseBuildingType.mage_tower => "tower",
            BaseBuildingType.market => "market",
            BaseBuildingType.dungeons => "dangeon",
            BaseBuildingType.mine => "mine",
            BaseBuildingType.ratings => "Rating",
            BaseBuildingType.portal => "portal",
            BaseBuildingType.tent => "camp",
            BaseBuildingType.barracks => "barrack",
            BaseBuildingType.expedition => "expedition",
            _ => null,
        };
        return name is null ? null : GetSprite($"Art/base/buildings/base_{name}{(repaired ? "" : "2")}");
    }

    public static string? GetGuildAvatar(string? avatarId) => GetSprite(GuildIconsDataStorage.Instance.GetById(avatarId)?.Path);
}
