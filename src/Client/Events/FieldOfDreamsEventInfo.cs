/*
 * Keeps what the player has in the event: hammers, opened slabs, the top reward and the current
 * quest. UpdateState fills this from the server's reply, and until then an active event ignores
 * quest progress and shows no notification. Afterwards actions such as BreakSlot and CompleteQuest
 * change the state when their replies arrive, while TryUseHammer takes a hammer beforehand. The
 * two static events tell listeners about later changes to hammers and quests.
 */
namespace Tyrmoria.Client;

/// <summary>The event in which hammers break the slabs of a buried garden.</summary>
public sealed partial class FieldOfDreamsEventInfo(FieldOfDreamsEventData data) : EventInfo(data.Id)
{
    public static event Action? OnQuestUpdated;
    public static event Action? OnHammersAmountChanged;

    /// <summary>
    /// Keyed by the slab's index, so adding the same slab again replaces its entry and the count of
    /// opened slabs doesn't grow.
    /// </summary>
    readonly SortedDictionary<int, FieldOfDreamsSlotInfo> m_OpenedSlotInfos = [];
    DateTime m_LastHammerCollectTime;
    bool m_IsInited;

    public override GameEventType Type => GameEventType.FieldOfDreams;
    public override GameHelperMechanic HelperMechanic => GameHelperMechanic.EventFieldOfDreams;
    public int HammersAmount { get; private set; }

    /// <summary>The best reward in the field.</summary>
    public FieldOfDreamsRewardInfo? TopRewardInfo { get; private set; }

    /// <summary>
    /// While this is null, progress is ignored, no quest counts as completed and InitNewQuest does
    /// nothing.
    /// </summary>
    public FieldOfDreamsQuestData? CurrentQuestData { get; private set; }
    public int CurrentQuestProgress { get; private set; }

    public FieldOfDreamsEventData GetData() => data;
    public override string? GetEventSpritePath() => data.GetEventSpritePath();
    public override string GetName() => Localization.Get(data.Name ?? "");
    public override bool NeedShowBuildingNotification() => !NeedUpdateState() && (IsQuestCompleted() || IsFreeHammerAvailable());
    protected override bool NeedUpdateStateInternal() => !m_IsInited;

    /// <summary>
    /// Raises neither static event, so listeners must learn of the loaded state from the callback
    /// of Load.
    /// </summary>
    protected override void UpdateState(JsonObject json)
    {
        (m_LastHammerCollectTime, HammersAmount) = (json.GetTime("lastHammerCollect"), json.GetInt("hammers"));
        m_OpenedSlotInfos.Clear();
        json.ReadEach("slots", slot => AddOpenedSlotInfo(new(slot)));
        UpdateTopReward(json.Needed("topReward"));
        JsonObject quest = json.Needed("hammerQuest");
        (CurrentQuestData, CurrentQuestProgress) = (FieldOfDreamsQuestsDataStorage.Instance.GetById(quest.Get<string>("ref_id")), quest.GetInt("x"));
        // Set last: if reading throws above during the first load, the event stays uninitialised
        // and NeedUpdateState keeps asking for it while the event is active.
        m_IsInited = true;
    }

    public void UpdateTopReward(JsonObject json) => TopRewardInfo = new(json);

    /// <summary>Null while the slab is closed.</summary>
    public FieldOfDreamsSlotInfo? GetSlotInfo(int index) => m_OpenedSlotInfos.GetValueOrDefault(index);
    public void AddOpenedSlotInfo(FieldOfDreamsSlotInfo slot) => m_OpenedSlotInfos[slot.m_SlotIndex] = slot;
    public int GetOpenedSlotsAmount() => m_OpenedSlotInfos.Count;
    /// <summary>
    /// Records compare by value, so a slab counts when its reward has the same contents as the top
    /// reward, although the two are separate objects.
    /// </summary>
    public bool IsTopRewardFound() => m_OpenedSlotInfos.Values.Any(slot => slot.RewardInfo == TopRewardInfo);

    /// <summary>Starts a new field in place of the old one.</summary>
    public void RestartEvent(JsonObject topReward)
    {
        m_OpenedSlotInfos.Clear();
        UpdateTopReward(topReward);
    }

    public DateTime GetNextFreeHammerTime() => data.GetNextFreeHammerTime(m_LastHammerCollectTime);
    public bool IsFreeHammerAvailable() => GetNextFreeHammerTime() <= ServerTime.UtcNow;
    public void UpdateFreeHammerCollectionTime(DateTime time) => m_LastHammerCollectTime = time;

    public void AddHammers(int amount)
    {
        HammersAmount += amount;
        OnHammersAmountChanged.RaiseSafely();
    }

    /// <summary>
    /// With one hammer this returns true and leaves 0; the next call returns false and raises
    /// nothing.
    /// </summary>
    public bool TryUseHammer()
    {
        if (HammersAmount <= 0) return false;
        AddHammers(-1);
        return true;
    }

    public bool IsQuestCompleted() => CurrentQuestData?.IsCompleted(CurrentQuestProgress) == true;

    public void UpdateQuestState(FODEventQuestType kind, int value)
    {
        if (NeedUpdateState() || CurrentQuestData is not { } quest || quest.QuestType != kind) return;
        CurrentQuestProgress = quest.Advance(CurrentQuestProgress, (kind, value));
        OnQuestUpdated.RaiseSafely();
    }

    /// <summary>Starts the next quest; after the last one they begin again.</summary>
    public void InitNewQuest()
    {
        // The finished quest gives the position: after order number 3, number 4 is asked for, with
        // progress back at 0.
        if (CurrentQuestData is not { } done) return;
        (CurrentQuestData, CurrentQuestProgress) = (FieldOfDreamsQuestsDataStorage.Instance.GetQuestDataByOrder(done.OrderNumber + 1), 0);
        OnQuestUpdated.RaiseSafely();
    }
}
