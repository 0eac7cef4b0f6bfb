using System.Numerics;
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The map at different zoom levels.</summary>
sealed class MapPreview : Preview
{
    protected override void Describe()
    {
        Add("usual", static () => Open(), 2);
        Add("far", static () => Open(static view => view.SetZoom(100)), 2);
        Add("half way", static () => Open(static view => view.SetZoom(view.DefaultZoom * 1.55f)), 2);
        Add("near", static () => Open(static view => view.SetZoom(0)), 2);
        Add("marsh", static () => Open(static view => view.SetPosition(new Vector2(13, 7))), 2);
        Add("no siege", static () => Open(static _ => { }, isPeace: true), 2);
        Add("somebody waits", static () => Open(won: 28), 2);
        Add("upper left", static () => Open(static view => view.SetPosition(new Vector2(0, 100))), 2);
        Add("upper right", static () => Open(static view => view.SetPosition(new Vector2(100, 100))), 2);
        Add("vale", static () => Open(static view => view.SetPosition(new Vector2(6, 2.5f))), 2);
    }

    static void Open(Action<MapCamera>? look = null, bool isPeace = false, int won = 0)
    {
        SampleSiege.Enter(isPeace: isPeace, more: [.. SampleScouts.Answers, ("MAP.CHESTS.GET", static _ => Chest())]);
        SampleScouts.Fill();
        CampaignMissionDialogPreview.Win(PlayerProfile.Instance, won);
        PlayerProfile.Instance.MapRewardsSpawnIds.UnionWith(["spawn_3", "spawn_9", "spawn_bay", "spawn_sea", "spawn_17", "spawn_23"]);
        Map map = MapScene.Create();
        if (look is not null) Later.Do(0.1f, () => look(map.m_MapCamera));
    }

    static JsonObject Chest() => new()
    {
        ["reward"] = new JsonObject
        {
            ["heroes"] = new JsonArray(), ["equipment"] = new JsonArray(), ["materials"] = new JsonArray(), ["gold"] = 600, ["crystals"] = 2
        },
    };
}
