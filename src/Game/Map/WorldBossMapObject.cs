using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>A world boss on the map.</summary>
sealed partial class WorldBossMapObject(WorldBossMissionInfo mission) : BaseMapObject
{
    const float Size = 0.33f, Height = 90, Width = 76;

    static readonly Vector2 s_BesideThePin = new(46, 2);

    WorldBossMissionInfo m_MissionInfo = mission;

    public override SpawnData? Spawn => SpawnsDataStorage.Instance.GetById(m_MissionInfo.SpawnId);
    protected override string Drawing => "i_mark_boss";

    /// <summary>Shows the figure of the boss beside its pin, because it is so large that it can be seen from above.</summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        if (m_MissionInfo.Data is not { } boss || BossLook.FigureOf(boss) is not { } name) return;
        // The figure stands on the side away from the episode behind it. Otherwise it would hide the episode's name.
        bool isLeft = Map.Instance?.GetEpisode(Spawn?.EpisodeId)?.EpisodeCenter.X > Spawn?.PositionX;
        Vector2 beside = isLeft ? s_BesideThePin with { X = -s_BesideThePin.X } : s_BesideThePin;
        FigureNode figure = new(ArtLibrary.Shared.NewFigure(name), Place)
        {
            Detail = FigureDetail.Bitmaps, Position = beside, Scale = new Vector2(Size), SiblingIndex = 0
        };
        figure.Figure.Mirrored = !isLeft;
        figure.Figure.StandAlive();
        Place.Add(new BoxCollider { Area = SKRect.Create(beside.X - Width / 2, -Height, Width, Height), Distance = -Place.Position.Y });
    }

    public static IEnumerable<BaseMapObject> CreateAll() =>
        WorldBossesManager.Instance.Missions.Where(static mission => !mission.IsFinished()).Select(static mission => new WorldBossMapObject(mission));

    /// <summary>Lets other screens open the map at a boss.</summary>
    public static readonly MapFocus Focus = new(static id => WorldBossesManager.Instance.GetMissionInfo(id) is not null, static id =>
    {
        WorldBossMissionInfo mission = WorldBossesManager.Instance.GetMissionInfo(id)!;
        UIManager.Instance?.GetDialog<WorldBossMissionDialog>()?.Show(mission);
        return SpawnsDataStorage.Instance.GetById(mission.SpawnId);
    });

    /// <summary>The server has sent new data of the same boss.</summary>
    [Listens(typeof(WorldBossesManager), nameof(WorldBossesManager.OnMissionUpdated))]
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
}
