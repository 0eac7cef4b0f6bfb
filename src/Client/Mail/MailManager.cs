namespace Tyrmoria.Client;

/// <summary>The player's mailbox. Letters are loaded when it is opened; until then only their number is known.</summary>
public sealed partial class MailManager : GameManagerSingleton<MailManager>, IGameManager
{
    public static event Action? OnMailUpdated, OnMailUnreadCounterUpdated, OnMailLocalizationUpdated, OnMailDeleted;

    static readonly TimeSpan s_CheckInterval = TimeSpan.FromMinutes(5);

    /// <summary>By their ids, in the order in which they are shown.</summary>
    readonly OrderedDictionary<string, MailInfo> m_Mail = [];
    int m_UnreadCounter;
    DateTime m_NextUnreadCheckTime;

    public MailManager() => Localization.OnTranslationsDownloaded += UpdateLocalization;

    /// <summary>The number of letters on the server, which may be more than are loaded.</summary>
    public int TotalCounter { get; private set; }

    /// <summary>When the next letter with a reward expires; the smallest time when there is no such letter.</summary>
    public DateTime NextRewardedMailExpireTime { get; private set; }

    static TimeSpan RewardLife => TimeSpan.FromSeconds(GameData.Instance.Global.MailLifeTimeInSec);

    public void Reset()
    {
        m_Mail.Clear();
        (m_UnreadCounter, TotalCounter, NextRewardedMailExpireTime, m_NextUnreadCheckTime) = (0, 0, default, default);
    }

    public OrderedDictionary<string, MailInfo> GetMailContent() => m_Mail;
    public bool HasUnreadMessages() => m_UnreadCounter > 0;

    /// <param name="seq">the number of the last known letter, to get the ones before it; -1 loads the mailbox anew</param>
    public void TryUpdateMail(long seq) => GameRequest.GetMail(MailType.System, seq, check: false, reply =>
    {
        if (seq == -1)
        {
            m_Mail.Clear();
            // Some of the letters may have arrived since the last count.
            UpdateUnreadCounter(force: true);
        }
        List<MailInfo> letters = [];
        reply.ReadEach("mail", json =>
        {
            if (!string.IsNullOrEmpty(json.Get<string>("id")) && MailInfo.Create(json) is { } letter) letters.Add(letter);
        });
        foreach (MailInfo letter in letters.OrderByDescending(static letter => letter.m_Seq)) m_Mail.TryAdd(letter.Id, letter);
        OnMailUpdated.RaiseSafely();
        foreach (SystemMailInfo refusal in letters.OfType<SystemMailInfo>().Where(static letter => letter.m_SystemType == MailboxMailType.GuildEntryDecline))
            GuildManager.Instance.HearDeclined(refusal.m_MetaData?.Get<string>("guild_id") ?? "", refusal.m_DateTime);
        if (letters.OfType<SystemMailInfo>().Where(static letter => letter.m_SystemType == MailboxMailType.GuildEntryAccept)
            .MaxBy(static letter => letter.m_Seq) is { m_MetaData: { } guild })
            GuildManager.Instance.HearAccepted(guild.Get<string>("guild_id") ?? "", guild.Get<string>("guild_name"), guild.Get<string>("guild_avatar"));
    });

    /// <param name="sendRequest">false for a letter that the server has already deleted</param>
    public void DeleteMail(MailInfo letter, bool sendRequest)
    {
        if (!m_Mail.Remove(letter.Id)) return;
        TotalCounter = Math.Max(0, TotalCounter - 1);
        if (sendRequest) GameRequest.MailDelete(letter.Id);
        if (!letter.IsRead) UnreadCounterDecrement(1);
        OnMailDeleted.RaiseSafely();
    }

    /// <summary>Tells the server of all letters in one call.</summary>
    public void MarkAsRead(IEnumerable<MailInfo> letters)
    {
        string[] read = [.. letters.Where(static letter => letter.TryRead()).Select(static letter => letter.Id)];
        if (read.Length == 0) return;
        GameRequest.MailSetReaded(read);
        UnreadCounterDecrement(read.Length);
    }

    /// <param name="force">also when the number was requested a moment ago</param>
    public void UpdateUnreadCounter(bool force)
    {
        if (!force && m_NextUnreadCheckTime > ServerTime.UtcNow) return;
        m_NextUnreadCheckTime = ServerTime.UtcNow + s_CheckInterval;
        GameRequest.MailGetStatus(MailType.System, check: false, reply =>
        {
            m_NextUnreadCheckTime = ServerTime.UtcNow + s_CheckInterval;
            NextRewardedMailExpireTime = reply.ContainsKey("nearest_cat_to_delete") ? reply.GetTime("nearest_cat_to_delete") + RewardLife : default;
            try { UpdateUnreadCounters(reply); }
            catch (JsonReadException exception)
            {
                Log.Error("The number of letters can't be read", exception);
                return;
            }
            PlayerProfile.Instance.HearArenaStanding(reply);
            OnMailUnreadCounterUpdated.RaiseSafely();
        });
    }

    public void UpdateUnreadCounters(JsonObject reply) => (m_UnreadCounter, TotalCounter) = (reply.GetInt("unread"), reply.GetInt("total"));

    public void UnreadCounterDecrement(int n)
    {
        m_UnreadCounter = Math.Max(0, m_UnreadCounter - n);
        OnMailUnreadCounterUpdated.RaiseSafely();
    }

    public void ResetNextMailExpireTime() => NextRewardedMailExpireTime = default;

    public void UpdateNextMailExpireTime() => NextRewardedMailExpireTime = m_Mail.Values.OfType<SystemMailInfo>()
        .Where(static letter => letter.m_SystemType is MailboxMailType.ScoutReward or MailboxMailType.BossReward
            && !letter.m_IsSaved && letter.ContainsReward())
        .Min(static letter => (DateTime?)letter.m_DateTime) is { } oldest ? oldest + RewardLife : default;

    public void UpdateLocalization()
    {
        foreach (MailInfo letter in m_Mail.Values) letter.UpdateLocalization();
        OnMailLocalizationUpdated.RaiseSafely();
    }
}
