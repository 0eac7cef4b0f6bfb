using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The text of a letter that the game itself sends.</summary>
public sealed class MailboxData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Title { get; private set; }
    public string? Text { get; private set; }
    public MailboxMailType MailType { get; private set; }

    /// <summary>Whether the letter has a text to read. All others say everything with their title and their gifts.</summary>
    public bool HasWords =>
        MailType is MailboxMailType.GuildEntryAccept or MailboxMailType.GuildEntryDecline or MailboxMailType.GameUpdate or MailboxMailType.TechSupport
            or MailboxMailType.MaintenanceStart or MailboxMailType.MaintenanceEnd or MailboxMailType.HeroWeekend or MailboxMailType.ReferralReward;

    /// <summary>
    /// Whether the letter stays when all gifts are claimed at once. The people of the castle
    /// write a line with their gifts, which would disappear before the player has read it.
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
