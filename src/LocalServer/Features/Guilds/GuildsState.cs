using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>All guilds: those of the neighbours, and those that players found.</summary>
[StoredAs("guilds")]
public sealed class GuildsState : WorldPart
{
    [StoredOneByOne]
    public Dictionary<string, Guild> All { get; init; } = [];

    /// <summary>The day up to which the neighbours have brought their share.</summary>
    public DateTime Day { get; set; }

    internal override void Begin(WorldState world, DateTime now)
    {
        Day = now.Date;
        // The neighbours' guilds are older than the first player's account.
        DateTime founded = now.AddYears(-1);
        _ = world.Neighbours;
        foreach ((string id, JsonNode? node) in GuildRules.File.Part("guilds"))
        {
            JsonObject line = node.Record();
            Guild guild = new()
            {
                Id = id, Name = line.Text("name"), Motto = $"motto_{id}", CountryId = line.Text("country"),
                EmblemId = line.Text("emblem"), Level = (int)line.Number("level"),
                Privacy = line.Word<GuildPrivacyType>("privacy"), RequiredLevel = (int)line.Number("required_level"), TimeZone = (int)line.Number("time_zone"),
                ChestId = line.Text("chest"), Keys = (int)line.Number("keys"),
            };
            All.Add(id, guild);
            string[] members = line.Texts("members");
            for (int i = 0; i < members.Length; i++)
                if (world.FindPlayer(members[i]) is { } member)
                {
                    guild.Add(member, i switch { 0 => GuildRole.Owner, 1 => GuildRole.Officer, _ => GuildRole.Member }, founded);
                    member.Save();
                }
        }
    }
}

public sealed class Guild
{
    public required string Id { get; init; }
    public required string Name { get; init; }
    public required string CountryId { get; init; }
    public required string EmblemId { get; set; }
    public string Motto { get; set; } = "";
    public int Level { get; set; } = 1;

    /// <summary>Cornerstones on the way to the next level.</summary>
    public int Coins { get; set; }

    public GuildPrivacyType Privacy { get; set; }
    public int RequiredLevel { get; set; }
    public int TimeZone { get; set; }

    /// <summary>The chest that is being opened, and the keys that its members have brought for it.</summary>
    public string ChestId { get; set; } = "";
    public int Keys { get; set; }

    public Dictionary<string, GuildMember> Members { get; init; } = [];

    internal void Add(PlayerState player, GuildRole role, DateTime now)
    {
        Members[player.Id] = new GuildMember { Role = role, Since = now };
        player.Membership.GuildId = Id;
        player.Membership.Requests.Clear();
    }

    internal void Remove(PlayerState player)
    {
        Members.Remove(player.Id);
        player.Membership.GuildId = "";
    }
}

public sealed class GuildMember
{
    public GuildRole Role { get; set; }
    public DateTime Since { get; set; }

    /// <summary>The keys that the member has brought for the present chest, and for all chests.</summary>
    public int Keys { get; set; }
    public int AllKeys { get; set; }
}

partial class WorldState
{
    public GuildsState Guilds => Part<GuildsState>();
    internal PlayerState? FindPlayer(string id) => m_Ledgers.Find(id);
}
