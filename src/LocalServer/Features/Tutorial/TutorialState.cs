using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>How many stages of each lesson are completed.</summary>
[StoredAs("tutorial")]
public sealed class TutorialState : PlayerPart
{
    internal const int MissionAfterLessons = 4;

    public Dictionary<string, int> Stages { get; init; } = [];

    /// <summary>A player who has won the mission after the lessons needs no lessons, even if they were skipped.</summary>
    internal override void Tell(JsonObject profile, PlayerState player, DateTime now) => profile["tutorial"] = new JsonObject
    {
        [TutorialActions.Start] = player.Campaign.LastMissionNumber >= MissionAfterLessons ? TutorialActions.StagesOfStart
            : Stages.GetValueOrDefault(TutorialActions.Start),
    };
}

partial class PlayerState { public TutorialState Tutorial => Part<TutorialState>(); }
