using System.Text.Json.Nodes;
using Tyrmoria.Core;

namespace Tyrmoria.LocalServer;

/// <summary>Every action that the server answers. What is not here is refused and named in the log.</summary>
static class ActionTable
{
    delegate JsonObject Handler(ActionContext context);

    readonly record struct Entry(Handler Run, bool Changes);

    static readonly Dictionary<string, Entry> s_Actions = new()
    {
        ["PROFILE.RENAME"] = Changes(ProfileActions.Rename),
        ["PROFILE.AVATAR"] = Changes(ProfileActions.ChooseAvatar),
        ["HEROES.POWER.POST"] = Changes(ProfileActions.PostPower),
        ["ARMY.UPDATE"] = Changes(ArmyActions.Update),
        ["MAP.MISSION.START"] = Changes(MissionActions.Start),
        ["MAP.MISSION.END"] = Changes(MissionActions.End),
        ["UNIT.AWARD.LEVEL"] = Changes(HeroActions.LevelUp),
        ["TUTORIAL.STAGE"] = Changes(TutorialActions.CompleteStage),
        ["NOTIFICATIONS.LIST"] = Reads(BadgeActions.List),
        ["NOTIFICATIONS.CREATE"] = Changes(BadgeActions.Create),
        ["NOTIFICATIONS.DELETE"] = Changes(BadgeActions.Delete),
        ["QUESTS.LIST"] = Reads(ListActions.Quests),
        ["OFFER.FETCH"] = Reads(ListActions.Offers),
        ["IDLE_GRIND.INFO"] = Reads(ListActions.IdleGrind),
        ["DUNGEONS.LIST"] = Reads(ListActions.Dungeons),
        ["MAIL.COUNT"] = Reads(ListActions.MailCount),
        ["PVP.SEASON"] = Reads(ListActions.PvpSeason),
        ["PVP.SEASON.BRACKETS"] = Reads(ListActions.PvpBrackets),
    };

    static Entry Changes(Handler run) => new(run, true);
    static Entry Reads(Handler run) => new(run, false);

    public static JsonObject Run(string type, ActionContext context)
    {
        if (!s_Actions.TryGetValue(type, out Entry action)) throw RefusedException.OutOfStep("nobody answers it yet");
        context.HasChanged |= action.Changes;
        return action.Run(context);
    }
}
