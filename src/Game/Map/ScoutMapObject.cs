using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>An enemy that the player's scouts have found. It stays until somebody has beaten it or its time is over.</summary>
sealed partial class ScoutMapObject(ScoutMissionInfo mission) : BaseMapObject
{
    public static MapFocus Focus { get; } = new(static id => ScoutManager.Instance.GetScoutMission(id) is not null, static id =>
    {
        ScoutMissionInfo mission = ScoutManager.Instance.GetScoutMission(id)!;
        if (!mission.IsAvailable())
        {
            Navigator.Tell("scout_mission_is_over");
            return null;
        }
        UIManager.Instance?.GetDialog<ScoutMissionDialog>()?.Show(mission);
        return PlaceOf(mission);
    });

    public static IEnumerable<BaseMapObject> CreateAll() =>
        ScoutManager.Instance.ScoutMissions.Where(static mission => mission.IsAvailable() && PictureOf(mission) is not null)
            .Select(static mission => new ScoutMapObject(mission));

    static SpawnData? PlaceOf(ScoutMissionInfo mission) => SpawnsDataStorage.Instance.GetById(mission.m_SpawnId);
    static string? PictureOf(ScoutMissionInfo mission) => DynamicObjectsDataStorage.Instance.GetById(mission.m_MissionData?.DynamicObjectId)?.m_Icon;

    public override SpawnData? Spawn => PlaceOf(mission);
    protected override string Drawing => ResourcesHelper.GetSprite(PictureOf(mission)) ?? "i_mark_scout";

    protected override void OnCreated()
    {
        _ = new EffectNode("highlight_enemy", Place) { Scale = new Vector2(0.7f), SortingOrder = -1 };
        base.OnCreated();
    }

    [Listens(typeof(ScoutMissionDialog), nameof(ScoutMissionDialog.OnNotifiedMissionCompleted))]
    void LeaveIfBeaten(ScoutMissionInfo completed)
    {
        if (completed.m_Id == mission.m_Id) Object.Destroy();
    }

    /// <summary>Removes the object when its time is over, or when the server has refused a fight because the enemy is already beaten.</summary>
    protected override void Update()
    {
        if (!mission.IsAvailable()) Object.Destroy();
    }

    protected override void OnClick()
    {
        if (PlayerProfile.Instance.IsInGuild()) UIManager.Instance?.GetDialog<ScoutMissionDialog>()?.Show(mission);
        else Helper.NotifyGuildRequire();
    }
}
