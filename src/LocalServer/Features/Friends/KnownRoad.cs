using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>
/// A player who has won missions at home begins at a friend's with the same missions won, but with no more than the friends there have. Otherwise the evening
/// on which they wanted to play together would be spent on reaching the friends' guild.
/// </summary>
static class KnownRoad
{
    const string Begun = "known road";

    /// <summary>Allowed only for a guest, and only in a castle in which nothing was won yet.</summary>
    [Answers("FRIENDS.ROAD")]
    public static JsonObject Walk(ActionContext context)
    {
        int known = context.Payload.Int("missions", 0, int.MaxValue);
        PlayerState player = context.Player;
        bool isGuest = context.World.Friends.All.Exists(friend => friend.Players.Contains(player.Id));
        if (!isGuest || player.Campaign.Missions.Count > 0) throw RefusedException.OutOfStep("only a guest's new castle has a known road");
        context.BeginsCountAnew = true;
        int shared = Math.Min(known, FriendActions.RealPlayers(context).Select(id => context.Other(id).Campaign.LastMissionNumber).DefaultIfEmpty().Max());
        // No missions are skipped before the end of the lessons. They take little time, and a player who had skipped half of the lessons would be lost.
        if (shared < TutorialState.MissionAfterLessons) return new JsonObject { ["missions"] = 0 };
        for (MissionData? mission = MissionWays.FirstMission(); mission?.GetMissionNumber() <= shared; mission = mission.GetNextMissionData())
        {
            MissionActions.Win(context, mission, MissionDifficulty.Normal);
            player.CastleChests.Draw(mission, MissionDifficulty.Normal, context.Dice, context.Now);
        }
        player.Celebrate(Begun);
        return new JsonObject { ["missions"] = shared };
    }
}
