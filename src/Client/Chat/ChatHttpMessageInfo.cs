namespace Tyrmoria.Client;

/// <summary>A message of a chat.</summary>
public sealed class ChatHttpMessageInfo
{
    const string UnknownName = "Lord";

    public ChatHttpMessageInfo(JsonObject json)
    {
        m_Mseq = json.GetLong("mseq");
        m_PlayerId = json.Get<string>("subcid");
        m_PlayerName = json.GetString("name", UnknownName) ?? UnknownName;
        if (TitlesDataStorage.Instance.GetById(json.Get<string>("title_id")) is { } title) m_PlayerName = $"{Localization.Get(title.Name)} : {m_PlayerName}";
        m_PlayerAvatarId = json.Get<string>("avatar_skin_id") is { Length: > 0 } skin ? skin : json.Get<string>("avatar");
        m_Message = json.Get<string>("m") ?? "";
        m_PlayerLevel = json.GetInt("level", 0);
        m_PlayerPvpRating = json.GetInt("rating", -1);
        m_IsPlayer = m_PlayerId is not null && m_PlayerId == PlayerProfile.Instance.ProfileId;
        m_Time = json.GetTime("cat");
        IsNeighbour = json.GetBool("is_neighbour", false);
    }

    /// <summary>Grows with every message of a channel.</summary>
    public long m_Mseq { get; }
    public string? m_PlayerId { get; }
    public string m_PlayerName { get; }
    public string? m_PlayerAvatarId { get; }
    public string m_Message { get; }
    public int m_PlayerLevel { get; }
    public int m_PlayerPvpRating { get; }

    /// <summary>The player's own message.</summary>
    public bool m_IsPlayer { get; }
    public DateTime m_Time { get; }

    /// <summary>Written by a neighbour, whom the server plays.</summary>
    public bool IsNeighbour { get; }

    /// <summary>Written outside the game: there is no player's profile behind it.</summary>
    public bool m_FromTelegram => m_PlayerLevel <= 0;
}
