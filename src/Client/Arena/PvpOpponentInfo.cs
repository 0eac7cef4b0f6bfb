using System.Globalization;
using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>Another player as seen by others: name, level and guild, and the defending army.</summary>
public sealed class PvpOpponentInfo : IOpponent
{
    /// <summary>As the player wrote it: escape it before it goes into a text with markup.</summary>
    public string Name { get; }

    public readonly string? PlayerAvatarId, OpponentID;
    public readonly string OpponentSupportId, GuildName;
    public readonly int PlayerLevel;

    /// <summary>Played by the server, not by a person.</summary>
    public readonly bool IsNeighbour;

    public readonly List<PlayerSquadInfo> m_Squads;

    readonly int m_RankValue;
    readonly float m_PowerValue;

    public PvpOpponentInfo(JsonObject json)
    {
        m_Squads = ParseOpponentArmy(json);
        Name = json.Get<string>("player_name") ?? "";
        PlayerAvatarId = json.Get<string>("avatar_id");
        OpponentID = json.Get<string>("id");
        OpponentSupportId = json.GetInt("support_id").ToString(CultureInfo.InvariantCulture);
        m_RankValue = json.GetInt("pvp_rank");
        GuildName = Helper.GetGuildName(json.Get<string>("guild_name"));
        PlayerLevel = json.GetInt("level");
        IsNeighbour = json.GetBool("is_neighbour", false);
        m_PowerValue = MathF.Round(m_Squads.Sum(static squad => squad.GetPower()), MidpointRounding.ToEven);
    }

    IReadOnlyList<ISquad> IOpponent.Squads => m_Squads;

    public int GetRankValue() => m_RankValue;
    public float GetPowerValue() => m_PowerValue;

    /// <summary>Heroes and items that the balance doesn't know are left out.</summary>
    public static List<PlayerSquadInfo> ParseOpponentArmy(JsonObject json)
    {
        Dictionary<string, UnitInfo> heroes = [];
        json.ReadEach("units", told =>
        {
            UnitInfo hero = new(told);
            if (hero.m_DbId is { } id && hero.GetData() is not null) heroes.Add(id, hero);
        });
        json.ReadEach("equipments", told =>
        {
            if (told.Get<string>("unit_id") is not { } wearer || !heroes.TryGetValue(wearer, out UnitInfo? hero)) return;
            EquipmentPlayerItem item = new(told);
            if (item.m_Data is not null) hero.EquipItem(item);
        });
        List<PlayerSquadInfo> squads = [];
        json.Get<JsonObject>("army")?.ReadEach("units", told =>
        {
            if (told.Get<string>("hero_id") is { } id && heroes.TryGetValue(id, out UnitInfo? hero))
                squads.Add(new PlayerSquadInfo(hero, told.GetInt("squad_index")));
        });
        return squads;
    }
}
