using System.Numerics;
using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A place along the road. Guilds fight for it, and at one of them the player's next mission waits.</summary>
sealed class MapEpisode(EpisodeData data, EpisodeCanvas? canvas) : MapTap
{
    public EpisodeData Data => data;

    /// <summary>In units of the map.</summary>
    public Vector2 EpisodeCenter { get; private set; }

    /// <param name="place">its position on the painting</param>
    public static MapEpisode Create(EpisodeData data, Vector2 place, Node parent)
    {
        Node node = new(data.Id, parent) { Position = place };
        EpisodeCanvas? canvas = Layouts.Create<EpisodeCanvas>(node);
        canvas?.SetupCanvas(data);
        MapEpisode episode = node.Add(new MapEpisode(data, canvas) { EpisodeCenter = MapPlaces.OnMap(place) });
        node.Add(new BoxCollider { Area = new SKRect(-44, -44, 44, 44) });
        return episode;
    }

    /// <summary>How near it is: 0 from afar, 1 when its name can be read.</summary>
    public float Detail { set => canvas?.Detail = value; }

    /// <summary>Shows or hides everything that the map shows at this episode.</summary>
    public void ShowHUD(bool isShown) => canvas?.Object.SetActive(isShown);

    /// <summary>The player's next mission if it belongs to this episode, otherwise null.</summary>
    public static MissionData? MissionAt(EpisodeData episode) =>
        PlayerProfile.Instance.GetFirstUncompletedMissionData(MissionDifficulty.Normal) is { } next && next.EpisodeId == episode.Id ? next : null;

    public static void BeginMission(MissionData mission) => Battles.Begin(PlayerProfile.Instance.FightIn(mission, MissionDifficulty.Normal));

    /// <summary>Starts the mission at once, as in the campaign, unless the player can also choose a siege.</summary>
    protected override void OnClick()
    {
        if (MissionAt(data) is { } mission && !SiegeLook.IsSiegeOpen)
        {
            BeginMission(mission);
            return;
        }
        if (!SiegeLook.CanBesiege()) return;
        Open(Map.SiegeInfoScreen, data);
        TutorialManager.Instance.UpdateStep(TutorialStepType.ClickMapEpisode);
    }

    public static void Open(string screen, EpisodeData episode)
    {
        if (Navigator.Current.CanOpen(screen)) Navigator.Current.Open(screen, episode);
    }
}
