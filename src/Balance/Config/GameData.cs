/*
 * Loads the sections of the balance configuration and answers which mission opens which building.
 * Init must run first, since the section properties are null until then; it fills each section
 * from the root object or from its 'base' object and copies the opening missions into m_Openings.
 * The lookups search that list in both directions, and its order decides between buildings that
 * share a mission. Another Init puts new sections into the same Instance, so a section taken
 * earlier keeps its old values.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The configuration of the game. Read after all tables, because some sections look records up.</summary>
public sealed class GameData
{
    /// <summary>
    /// The object is made on first access, but only Init gives it data.
    /// </summary>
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

    /// <summary>The buildings that a mission opens, in the order in which they are searched.</summary>
    (BaseBuildingType Building, string? Mission)[] m_Openings = [];

    public void Init(JsonElement config)
    {
        // TryGetProperty throws an InvalidOperationException on anything but an object. With this
        // check a balance of the wrong shape ends in a BalanceException that names the place
        // instead.
        if (config.ValueKind != JsonValueKind.Object)
            throw new BalanceException("config", null, "the configuration is missing or no object");
        (Map = new()).Init(config);
        (Battle = new()).Init(config);
        (PlayerData = new()).Init(config);
        (Global = new()).Init(config);

        // From here on the sections come from 'base', except GuildData, which is still read from
        // the root.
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
        // The tent needs an object, even without data, so that GetRequiredMission can read a null
        // mission from it instead of failing on a null Camp.
        Camp = new();
        (Academy = new()).Init(buildings);
        // The tuples copy the mission ids, so the list must be built after the sections named in
        // it have been filled.
        m_Openings =
        [
            (BaseBuildingType.castle, Castle.RequiredMission), (BaseBuildingType.market, Market.RequiredMission),
            (BaseBuildingType.mage_tower, MageTower.RequiredMission), (BaseBuildingType.dungeons, Dungeons.RequiredMission),
            (BaseBuildingType.mine, Mine.RequiredMission), (BaseBuildingType.ratings, Rating.RequiredMission),
            (BaseBuildingType.portal, Portal.RequiredMission), (BaseBuildingType.academy, Academy.RequiredMissionId)
        ];
        (IdleGrind = new()).Init(buildings);
        (Tower = new()).Init(buildings);
    }

    /// <summary>
    /// There is one entry for each listed building, so a shared mission appears more than once, and
    /// an entry can be null.
    /// </summary>
    public IEnumerable<string?> MissionsOpeningBuildings => m_Openings.Select(static opening => opening.Mission);

    /// <summary>The mission that the balance names for this building, even if an earlier building in the list opens with the same mission.</summary>
    public string? GetRequiredMission(BaseBuildingType type) =>
        type == BaseBuildingType.tent ? Camp.RequiredMissionId : Array.Find(m_Openings, opening => opening.Building == type).Mission;

    /// <summary>The building that opens with a mission. If several buildings name the same mission, only the first one counts.</summary>
    public BaseBuildingType GetMissionBuildingToOpen(string? missionId, MissionDifficulty difficulty)
    {
        // Buildings open only through missions on Normal. A null id has to stop here, because it
        // would otherwise match the first entry whose Mission is null.
        if (difficulty != MissionDifficulty.Normal || missionId is null) return BaseBuildingType.unknown;
        int index = Array.FindIndex(m_Openings, opening => opening.Mission == missionId);
        return index < 0 ? BaseBuildingType.unknown : m_Openings[index].Building;
    }

    /// <summary>
    /// Goes from the building to its mission and back, and returns the mission only if it leads to
    /// the same building. If castle and market both name 'm1', the castle gets 'm1', but the market
    /// gets null because the search stops at the castle. The tent and buildings outside the list
    /// give null as well.
    /// </summary>
    public string? GetBaseBuildingUnlockingMissionId(BaseBuildingType type) =>
        GetRequiredMission(type) is { } missionId && GetMissionBuildingToOpen(missionId, MissionDifficulty.Normal) == type ? missionId : null;
}
