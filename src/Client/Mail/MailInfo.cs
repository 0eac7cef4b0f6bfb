namespace Tyrmoria.Client;

public readonly record struct MailRewardMaterialInfo(string? m_Id, int m_Amount);

/// <summary>A letter in the mailbox: who wrote it, what it says, and which gifts it contains.</summary>
public abstract class MailInfo
{
    public static event Action<MailInfo>? OnMailRead, OnMailSelected;

    protected MailInfo(JsonObject json)
    {
        Id = json.Get<string>("id")!;
        ReferenceId = json.Get<string>("reference_id");
        IsRead = json.GetBool("readed");
        m_DateTime = json.GetTime("created_at", ServerTime.UtcNow);
        m_IsSaved = json.GetBool("saved");
        m_Seq = json.GetLong("seq");
        if (!json.GetBool("rewarded", false)) ReadRewards(json);
    }

    public string Id { get; }
    public string? ReferenceId { get; }
    public bool IsRead { get; private set; }

    /// <summary>Selected in the list; only the screens use this.</summary>
    public bool IsSelected { get; private set; }

    /// <summary>A kept letter is never thrown away.</summary>
    public bool m_IsSaved { get; private set; }
    public DateTime m_DateTime { get; }

    /// <summary>The server's number: a later letter has a higher one.</summary>
    public long m_Seq { get; }

    public string Title { get; protected set; } = "";
    public string Body { get; protected set; } = "";
    public string Author { get; protected set; } = "";

    /// <summary>What the gifts are for, if the letter has no text that says so.</summary>
    public virtual string Reason => "";

    public int m_RewardGold { get; private set; }
    public int m_RewardCrystals { get; private set; }
    public string? m_RewardLootboxId { get; private set; }
    public MailRewardMaterialInfo[] m_RewardMaterials { get; private set; } = [];
    public List<string> m_RewardEquipmentIds { get; private set; } = [];
    public List<string> m_RewardAvatarIds { get; private set; } = [];

    public abstract MailType MailType { get; }

    /// <summary>Whether the letter has a text. Without one it is of no use once its gifts are claimed.</summary>
    public abstract bool HasWords { get; }

    /// <inheritdoc cref="MailboxData.StaysToBeRead"/>
    public abstract bool StaysToBeRead { get; }

    /// <summary>Null for letters that this game doesn't know.</summary>
    public static MailInfo? Create(JsonObject json) =>
        Helper.ParseEnum(json["type"]?.ToString(), MailType.Unknown, ignoreCase: true) == MailType.System
            && MailboxDataStorage.Instance.GetById(json.Get<string>("reference_id")) is { } record ? new SystemMailInfo(json, record) : null;

    void ReadRewards(JsonObject json)
    {
        (m_RewardGold, m_RewardCrystals, m_RewardLootboxId) = (json.GetInt("gold"), json.GetInt("crystals"), json.Get<string>("lootbox_id"));
        m_RewardMaterials = [.. json.NeededList("materials").Objects()
            .Select(static told => new MailRewardMaterialInfo(told.Get<string>("material_id"), told.GetInt("amount")))];
        m_RewardEquipmentIds = [.. json.Texts("equipments").Where(EquipmentDataStorage.Instance.HasData)];
        if (json.Get<JsonObject>("meta") is { } meta && meta.ContainsKey("avatars")) m_RewardAvatarIds = [.. meta.Texts("avatars")];
    }

    internal void TakeRewards()
    {
        (m_RewardGold, m_RewardCrystals, m_RewardLootboxId) = (0, 0, null);
        (m_RewardMaterials, m_RewardEquipmentIds, m_RewardAvatarIds) = ([], [], []);
    }

    public bool ContainsReward() => m_RewardGold > 0 || m_RewardCrystals > 0 || !string.IsNullOrEmpty(m_RewardLootboxId)
        || m_RewardMaterials.Length > 0 || m_RewardAvatarIds.Count > 0 || m_RewardEquipmentIds.Count > 0;

    /// <summary>All gifts that can be shown in cells. A chest and new avatars can't.</summary>
    public List<LootboxContentItemInfo> GetRewardItems()
    {
        List<LootboxContentItemInfo> items = [];
        if (m_RewardGold > 0) items.Add(new(LootboxContentItemInfo.Type.Gold, m_RewardGold, null));
        if (m_RewardCrystals > 0) items.Add(new(LootboxContentItemInfo.Type.Crystals, m_RewardCrystals, null));
        items.AddRange(m_RewardMaterials.Select(static stack => new LootboxContentItemInfo(LootboxContentItemInfo.Type.Material, stack.m_Amount, stack.m_Id)));
        items.AddRange(m_RewardEquipmentIds.Select(static id => new LootboxContentItemInfo(LootboxContentItemInfo.Type.Equipment, 0, id)));
        return items;
    }

    public void MarkAsRead()
    {
        if (!TryRead()) return;
        GameRequest.MailSetReaded([Id]);
        MailManager.Instance.UnreadCounterDecrement(1);
    }

    /// <summary>Marks the letter only on this side. A caller that marks many letters tells the server of all of them at once.</summary>
    internal bool TryRead()
    {
        if (IsRead) return false;
        IsRead = true;
        OnMailRead.RaiseSafely(this);
        return true;
    }

    /// <summary>Keeps the letter, or lets it expire again.</summary>
    public void ToggleSaved()
    {
        m_IsSaved = !m_IsSaved;
        GameRequest.MailChangeSavedState(Id, m_IsSaved);
        MailManager.Instance.UpdateNextMailExpireTime();
    }

    public void SelectMail() => Select(true);
    public void DeselectMail() => Select(false);

    void Select(bool isSelected)
    {
        IsSelected = isSelected;
        OnMailSelected.RaiseSafely(this);
    }

    public string TypeToString() => MailType == MailType.System ? Localization.Get("system_message") : "";

    public string DateTimeToString()
    {
        DateTime local = m_DateTime.ToLocalTime();
        return $"{local.ToString("d", Localization.Habits)}  {local.ToString("T", Localization.Habits)}";
    }

    /// <summary>Called when missing texts may have arrived.</summary>
    public virtual void UpdateLocalization() { }
}
