using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The configuration of the game. Read after all tables, because some sections look records up.</summary>
public sealed class GameData
{
    public static GameData Instance => field ??= new GameData();

    public MapData Map { get; private set; } = null!;
    public BattleGameData Battle { get; private set; } = null!;
    public PlayerData PlayerData { get; private set; } = null!;
    public MageTowerData MageTower { get; private set; } = null!;
    public GlobalData Global { get; private set; } = null!;
    public SmithyData Smithy { get; private set; } = null!;
    public MarketData Market { get; private set; } = null!;
    public MarketData SoulMarket { get; private set; } = null!;
    public CastleData Castle { get; private set; } = null!;
    public PvPData PvPData { get; private set; } = null!;
    public ScoutData Scout { get; private set; } = null!;
    public DungeonsConfigData Dungeons { get; private set; } = null!;
    public GuildData GuildData { get; private set; } = null!;
    public MineData Mine { get; private set; } = null!;
    public RatingData Rating { get; private set; } = null!;
    public PortalData Portal { get; private set; } = null!;

    /// <summary>Never filled: the tent is open from the start, whatever a balance says.</summary>
    public CampData Camp { get; private set; } = null!;

    public AcademyData Academy { get; private set; } = null!;
    public IdleGrindData IdleGrind { get; private set; } = null!;
    public TowerData Tower { get; private set; } = null!;

    /// <summary>The mission of each building that one opens, in the order in which they are searched.</summary>
    public List<string?> MissionsOpeningBuildings { get; private set; } = [];

    public void Init(JsonElement config)
    {
        if (config.ValueKind != JsonValueKind.Object)
            throw new BalanceException("config", null, "the configuration is missing or no object");
        (Map = new()).Init(config);
        (Battle = new()).Init(config);
        (PlayerData = new()).Init(config);
        (Global = new()).Init(config);

        if (!config.TryGetProperty("base", out JsonElement buildings) || buildings.ValueKind != JsonValueKind.Object)
            throw new BalanceException("config", "base", "the section is missing or no object");
        (MageTower = new()).Init(buildings);
        (Smithy = new()).Init(buildings);
        (Market = new("market")).Init(buildings);
        (Castle = new()).Init(buildings);
        (PvPData = new()).Init(buildings);
        (Scout = new()).Init(buildings);
        (Dungeons = new()).Init(buildings);
        (Mine = new()).Init(buildings);
        (GuildData = new()).Init(config);
        (Rating = new()).Init(buildings);
        (Portal = new()).Init(buildings);
        (SoulMarket = new("soul_market")).Init(buildings);
        Camp = new();
        (Academy = new()).Init(buildings);
        MissionsOpeningBuildings =
        [
            Castle.RequiredMission, Market.RequiredMission, MageTower.RequiredMission, Dungeons.RequiredMission,
            Mine.RequiredMission, Rating.RequiredMission, Portal.RequiredMission, Academy.RequiredMissionId
        ];
        (IdleGrind = new()).Init(buildings);
        (Tower = new()).Init(buildings);
    }

    /// <summary>The building that opens with a mission. When two share one, the first of this list has it.</summary>
    public BaseBuildingType GetMissionBuildingToOpen(string? missionId, MissionDifficulty difficulty)
    {
        if (difficulty != MissionDifficulty.Normal || missionId is null) return BaseBuildingType.unknown;
        if (missionId == Castle.RequiredMission) return BaseBuildingType.castle;
        if (missionId == Market.RequiredMission) return BaseBuildingType.market;
        if (missionId == MageTower.RequiredMission) return BaseBuildingType.mage_tower;
        if (missionId == Dungeons.RequiredMission) return BaseBuildingType.dungeons;
        if (missionId == Mine.RequiredMission) return BaseBuildingType.mine;
        if (missionId == Rating.RequiredMission) return BaseBuildingType.ratings;
        if (missionId == Portal.RequiredMission) return BaseBuildingType.portal;
        return missionId == Academy.RequiredMissionId ? BaseBuildingType.academy : BaseBuildingType.unknown;
    }

    public string? GetBaseBuildingUnlockingMissionId(BaseBuildingType type)
    {
        foreach (string? missionId in MissionsOpeningBuildings)
            if (GetMissionBuildingToOpen(missionId, MissionDifficulty.Normal) == type) return missionId;
        return null;
    }
}
