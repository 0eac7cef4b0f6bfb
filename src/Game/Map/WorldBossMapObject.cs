using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A great boss that has sat down on the map.</summary>
sealed class WorldBossMapObject(WorldBossMissionInfo mission) : BaseMapObject
{
    WorldBossMissionInfo m_MissionInfo = mission;

    public override SpawnData? Spawn => SpawnsDataStorage.Instance.GetById(m_MissionInfo.SpawnId);
    protected override string Drawing => "i_mark_boss";

    public static IEnumerable<BaseMapObject> CreateAll() =>
        WorldBossesManager.Instance.Missions.Where(static mission => !mission.IsFinished()).Select(static mission => new WorldBossMapObject(mission));

    /// <summary>For whoever leads to the map with a boss in mind.</summary>
    public static readonly MapFocus Focus = new(static id => WorldBossesManager.Instance.GetMissionInfo(id) is not null, static id =>
    {
        WorldBossMissionInfo mission = WorldBossesManager.Instance.GetMissionInfo(id)!;
        UIManager.Instance?.GetDialog<WorldBossMissionDialog>()?.Show(mission);
        return SpawnsDataStorage.Instance.GetById(mission.SpawnId);
    });

    /// <summary>The server has told of the same boss anew.</summary>
    void SetMissionInfo(WorldBossMissionInfo mission)
    {
        if (mission.Data == m_MissionInfo.Data) m_MissionInfo = mission;
    }

    protected override void OnClick()
    {
        if (PlayerProfile.Instance.IsInGuild()) UIManager.Instance?.GetDialog<WorldBossMissionDialog>()?.Show(m_MissionInfo);
        else Helper.NotifyGuildRequire();
    }

    protected override void Update()
    {
        if (m_MissionInfo.IsFinished()) Object.Destroy();
    }

    protected override void OnEnabled() => WorldBossesManager.OnMissionUpdated += SetMissionInfo;
    protected override void OnDisabled() => WorldBossesManager.OnMissionUpdated -= SetMissionInfo;
}
