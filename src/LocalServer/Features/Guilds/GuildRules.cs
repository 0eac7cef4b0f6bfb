using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>What members bring their guild, and how it grows from that, according to <c>content/server/guilds.json</c>.</summary>
static class GuildRules
{
    static readonly Lazy<JsonObject> s_File = new(static () => ServerSource.Read("guilds"));

    public static JsonObject File => s_File.Value;

    /// <summary>The names of the neighbours' guilds in all languages, by the ids of these texts.</summary>
    static readonly Lazy<ILookup<string, string>> s_Names = new(static () => TextsFile.Shipped.SelectMany(static file => TextsFile.Read(file))
        .Where(static text => text.Key.StartsWith("guild_name_", StringComparison.Ordinal)).ToLookup(static text => text.Key, static text => text.Value));

    /// <summary>The names of a guild in all languages.</summary>
    public static IEnumerable<string> NamesOf(Guild guild) => s_Names.Value[$"guild_name_{guild.Id}"].Prepend(guild.Name);

    /// <summary>Adds to the guild what a player's deed is worth: "arena", "boss", "scout" or "siege". Without a guild nothing happens.</summary>
    public static void Bring(ActionContext context, string deed)
    {
        if (context.Guild is { } guild) Bring(context, guild, context.Player.Id, File.Part("deeds").Part(deed));
    }

    public static void Bring(ActionContext context, Guild guild, string member, JsonObject share)
    {
        Grow(guild, (int)share.Number("cornerstone"));
        BringKeys(context, guild, member, (int)share.Number("guild_key"));
    }

    public static void BringKeys(ActionContext context, Guild guild, string member, int keys)
    {
        GuildMember giver = guild.Members[member];
        giver.Keys += keys;
        giver.AllKeys += keys;
        guild.Keys += keys;
        if (GuildChestsDataStorage.Instance.GetById(guild.ChestId) is not { } chest || guild.Keys < chest.Keys) return;
        Open(context, guild, chest);
        // The keys that were too many belong to the member who brought the last ones, and count for the next chest.
        giver.Keys = guild.Keys;
    }

    public static void BringKept(ActionContext context, Guild guild, PlayerState player)
    {
        int keys = player.Membership.KeptKeys;
        if (keys == 0) return;
        player.Membership.KeptKeys = 0;
        BringKeys(context, guild, player.Id, keys);
    }

    /// <summary>
    /// Credits keys of former members to the neighbours in the guild, so that the members' keys add up to those of the chest. Without neighbours these keys are
    /// removed.
    /// </summary>
    public static void ShareKeys(Guild guild, ICollection<string> neighbours)
    {
        GuildMember[] givers = [.. guild.Members.Where(member => neighbours.Contains(member.Key)).Select(static member => member.Value)];
        int keys = guild.Keys - guild.Members.Values.Sum(static member => member.Keys);
        for (int i = 0; i < givers.Length && keys > 0; i++)
        {
            int share = keys / (givers.Length - i);
            givers[i].Keys += share;
            givers[i].AllKeys += share;
            keys -= share;
        }
        guild.Keys -= Math.Max(0, keys);
    }

    /// <summary>Adds cornerstones, which raise the guild's level.</summary>
    public static void Grow(Guild guild, int coins)
    {
        GuildData rules = GameData.Instance.GuildData;
        guild.Coins += coins;
        while (guild.Level < rules.GetMaxGuildLevel() && rules.GetCoinsToLevelUpAmount(guild.Level) is var next && guild.Coins >= next)
        {
            guild.Coins -= next;
            guild.Level++;
        }
    }

    /// <summary>Opens the chest: every member who has given a key gets it by letter. Then the next chest begins.</summary>
    static void Open(ActionContext context, Guild guild, GuildChestsData chest)
    {
        guild.Keys -= chest.Keys;
        foreach ((string id, GuildMember member) in guild.Members)
        {
            if (member.Keys > 0 && !context.World.Neighbours.Ids.Contains(id))
                context.Letters.Write(id, "mail_guild_chest", new Gift { LootboxId = chest.LootboxId },
                    context.Now, new JsonObject { ["guild_chest"] = chest.Id });
            member.Keys = 0;
        }
        guild.ChestId = NextChest(guild);
    }

    /// <summary>The chest after the present one. Those of the guild's level take turns.</summary>
    public static string NextChest(Guild guild)
    {
        JsonArray chests = File.Part("chests").StepNode(guild.Level)!.AsArray();
        string[] ids = [.. chests.Select(static chest => (string)chest!)];
        return ids[(Array.IndexOf(ids, guild.ChestId) + 1) % ids.Length];
    }
}
