using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Chests on land and barrels on water, at places that the player has reached. When the map's timer expires, new ones replace the old ones.</summary>
[StoredAs("map_chests")]
public sealed class MapChestsState : PlayerPart
{
    /// <summary>How many episodes before the last one are visible when the map opens.</summary>
    const int InView = 2;

    internal static readonly Lazy<JsonObject> Source = new(static () => ServerSource.Read("idle").Part("map_chests"));

    /// <summary>The places where a chest or barrel lies.</summary>
    public HashSet<string> Places { get; set; } = [];
    public DateTime Since { get; set; }

    /// <summary>Tells which chests are still there. When new ones are due, they are drawn only when the client asks for them.</summary>
    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        if (!Timers.HasPassed(GameData.Instance.Global.MapRewardsRefreshTimerId!, Since, now)) profile["map_chests"] = Wire.Texts(Places);
    }

    internal void Refresh(ActionContext context)
    {
        (PlayerState player, DateTime now, Random dice) = (context.Player, context.Now, context.Dice);
        if (!Timers.HasPassed(GameData.Instance.Global.MapRewardsRefreshTimerId!, Since, now)) return;
        Since = now;
        HashSet<string?> reached = player.Campaign.ReachedEpisodes;
        // Places where a boss will appear before the next chests come stay free as well.
        HashSet<string> taken =
        [
            .. BossRules.PlacesTaken(now, Helper.ParseGameTimer(GameData.Instance.Global.MapRewardsRefreshTimerId!, now)), .. ScoutDays.PlacesOf(context)
        ];
        ILookup<bool, SpawnData> places = SpawnsDataStorage.Instance.Records
            .Where(place => reached.Contains(place.EpisodeId) && !taken.Contains(place.Id)).ToLookup(static place => place.IsOnWater);
        int last = reached.Select(NumberOf).Append(0).Max();
        Places = [.. Some(onWater: false, "on_land"), .. Some(onWater: true, "on_water")];

        IEnumerable<string> Some(bool onWater, string amount)
        {
            SpawnData[] all = [.. places[onWater]];
            dice.Shuffle(all);
            // One chest lies where the map opens, so that a player who was called to the map sees the reason at once.
            SpawnData? seen = all.FirstOrDefault(place => NumberOf(place.EpisodeId) >= last - InView);
            return all.OrderBy(place => place != seen).Take((int)Source.Value.Number(amount)).Select(static place => place.Id);
        }

        static int NumberOf(string? episode) => EpisodesDataStorage.Instance.GetById(episode)?.Number ?? 0;
    }
}

partial class PlayerState { public MapChestsState MapChests => Part<MapChestsState>(); }
