using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>Founding a guild, and changing its rules.</summary>
static class FoundingActions
{
    const int FurthestZone = 14;

    [Answers("GUILDS.CREATE")]
    public static JsonObject Found(ActionContext context)
    {
        GuildsState guilds = context.World.Guilds;
        string name = Words(context, "name", Constants.GuildNameCharactersLimit, ErrorCode.WrongGuildName),
            motto = Words(context, "description", Constants.GuildDescriptionCharactersLimit, ErrorCode.WrongMotto);
        if (context.Guild is not null) throw new RefusedException(ErrorCode.FounderInGuild, "the player is in a guild");
        if (guilds.All.Values.Any(guild => GuildActions.IsCalled(guild, name)))
            throw new RefusedException(ErrorCode.GuildNameTaken, "a guild is called so");
        string country = context.Payload.Text("country_id"), emblem = context.Payload.Text("avatar_id");
        if (CountriesDataStorage.Instance.GetById(country) is null || GuildIconsDataStorage.Instance.GetById(emblem) is null)
            throw RefusedException.NotUnderstood("there is no such country or emblem");
        context.Player.Purse.SpendGold(GameData.Instance.GuildData.CostToCreate);
        MakeRoomFor(emblem, context);
        Guild guild = new() { Id = Guid.NewGuid().ToString(), Name = name, CountryId = country, EmblemId = emblem };
        SetRules(context, guild, motto);
        guild.ChestId = GuildRules.NextChest(guild);
        guilds.All.Add(guild.Id, guild);
        guild.Add(context.Player, GuildRole.Owner, context.Now);
        GuildRules.BringKept(context, guild, context.Player);
        context.Player.Count(Deed.GuildJoined);
        context.Player.Celebrate("guild joined");
        return new JsonObject { ["guild"] = new JsonObject { ["id"] = guild.Id } };
    }

    /// <summary>
    /// Gives guilds of neighbours another emblem when a player has chosen theirs. On the map only the emblem says who holds a place, so the neighbours' places
    /// would look like the founder's. When all emblems are in use, the neighbours keep theirs.
    /// </summary>
    static void MakeRoomFor(string emblem, ActionContext context)
    {
        Dictionary<string, Guild>.ValueCollection guilds = context.World.Guilds.All.Values;
        foreach (Guild guild in guilds.Where(guild => guild.EmblemId == emblem && guild.Members.Keys.All(context.World.Neighbours.Ids.Contains)))
            guild.EmblemId = GuildIconsDataStorage.Instance.Records.Select(static icon => icon.Id)
                .FirstOrDefault(id => id != emblem && guilds.All(other => other.EmblemId != id)) ?? emblem;
    }

    [Answers("GUILDS.EDIT")]
    public static JsonObject Edit(ActionContext context)
    {
        if (context.Guild is not { } guild || guild.Id != context.Payload.Text("guild_id") || guild.Members[context.Player.Id].Role != GuildRole.Owner)
            throw RefusedException.OutOfStep("only who leads a guild changes its rules");
        string motto = context.Payload.Text("description").Trim();
        // A motto that is older than the rules for mottos may stay.
        if (motto != guild.Motto) motto = Words(context, "description", Constants.GuildDescriptionCharactersLimit, ErrorCode.WrongNewMotto);
        int price = GameData.Instance.GuildData.GetCostToEdit(guild.Privacy, guild.Members.Count);
        context.Player.Purse.SpendCrystals(price);
        SetRules(context, guild, motto);
        return new JsonObject { ["crystals"] = price };
    }

    static void SetRules(ActionContext context, Guild guild, string motto)
    {
        guild.Motto = motto;
        guild.Privacy = (GuildPrivacyType)context.Payload.Int("privacy", 0, (int)GuildPrivacyType.Application);
        guild.RequiredLevel = context.Payload.Int("required_level", 0, GameData.Instance.Global.MaxAccountLevel);
        guild.TimeZone = context.Payload.Int("time_zone", -FurthestZone, FurthestZone);
    }

    static string Words(ActionContext context, string key, int longest, int refusal)
    {
        string text = context.Payload.Text(key).Trim();
        return ShownNames.IsForGuild(text, longest) ? text : throw new RefusedException(refusal, $"'{key}' can't be used");
    }
}
