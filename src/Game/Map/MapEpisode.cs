using System.Numerics;
using SkiaSharp;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A place along the road. Guilds fight for it.</summary>
sealed class MapEpisode(EpisodeData data) : MapTap
{
    public EpisodeData Data => data;

    /// <summary>In units of the map.</summary>
    public Vector2 EpisodeCenter { get; private set; }

    /// <param name="place">on the painting</param>
    public static MapEpisode Create(EpisodeData data, Vector2 place, Node parent)
    {
        Node node = new(data.Id, parent) { Position = place };
        Layouts.Create<EpisodeCanvas>(node)?.SetupCanvas(data);
        MapEpisode episode = node.Add(new MapEpisode(data) { EpisodeCenter = MapPlaces.OnMap(place) });
        node.Add(new BoxCollider { Area = new SKRect(-44, -44, 44, 44) });
        return episode;
    }

    protected override void OnClick()
    {
        if (!PlayerProfile.Instance.IsInGuild()) Helper.NotifyGuildRequire();
        else if (!Navigator.Current.CanOpen(Map.SiegeInfoScreen)) Navigator.Current.Toast(Localization.Get("siege_is_not_active"));
        else Open(Map.SiegeInfoScreen, data);
    }

    public static void Open(string screen, EpisodeData episode)
    {
        if (Navigator.Current.CanOpen(screen)) Navigator.Current.Open(screen, episode);
    }
}
