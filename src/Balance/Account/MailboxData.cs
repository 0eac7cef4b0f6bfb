using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>What the letters of the game itself say.</summary>
public sealed class MailboxData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Title { get; private set; }
    public string? Text { get; private set; }
    public MailboxMailType MailType { get; private set; }

    /// <summary>Whether there is something to read. All others have said everything with their title and what lies in them.</summary>
    public bool HasWords =>
        MailType is MailboxMailType.GuildEntryAccept or MailboxMailType.GuildEntryDecline or MailboxMailType.GameUpdate or MailboxMailType.TechSupport
            or MailboxMailType.MaintenanceStart or MailboxMailType.MaintenanceEnd or MailboxMailType.HeroWeekend or MailboxMailType.ReferralReward;

    /// <summary>
    /// Whether it stays when all gifts are claimed at once. Whoever lives in the castle writes a line to his gifts, which went before the player had seen it.
    /// </summary>
    public bool StaysToBeRead(bool isRead) => HasWords || (!isRead && Id.StartsWith("letter_", StringComparison.Ordinal));

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Title = json.TextOrNone("title");
        Text = json.TextOrNone("text");
        MailType = json.Name("type", MailboxMailType.Unknown);
        return true;
    }
}

public sealed class MailboxDataStorage() : BaseDataStorage<MailboxData, MailboxDataStorage>("mailbox");
