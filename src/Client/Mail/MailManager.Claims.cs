namespace Tyrmoria.Client;

/// <summary>The gifts of letters are booked when the reply arrives; the caller only shows them.</summary>
public sealed partial class MailManager
{
    /// <param name="shown">called with the gifts, which are booked already</param>
    /// <param name="gone">called when the letter was too old, or claimed elsewhere; it is not in the mailbox any more</param>
    public void Claim(MailInfo letter, Action<PaymentResult> shown, Action gone) => GameRequest.MailGetReward(letter.Id, reply =>
    {
        PaymentResult reward = Helper.ParsePaymentResponse(AllOf(letter, reply));
        Book(reward, letter.m_RewardAvatarIds);
        PlayerProfile.Instance.TakeTitles(reply);
        if (letter.m_IsSaved || letter.HasWords) Empty(letter);
        else Finish(letter);
        shown(reward);
    }, error =>
    {
        if (error.m_ServerErrorCode != ErrorCode.NothingInLetter) return false;
        Finish(letter);
        gone();
        return true;
    });

    /// <summary>
    /// The letter says how much gold, crystals and materials it contains. The reply adds what only the server knows: items, heroes, and what was in the chest.
    /// </summary>
    static JsonObject AllOf(MailInfo letter, JsonObject reply)
    {
        JsonObject all = new() { ["reward"] = reply.Get<JsonObject>("lootbox")?.DeepClone() ?? new JsonObject() },
            own = new() { ["gold"] = letter.m_RewardGold, ["crystals"] = letter.m_RewardCrystals, ["materials"] = Materials(letter) };
        if (reply["equipment"] is JsonArray items) own["equipment"] = items.DeepClone();
        RewardResponseMerger.Merge(new() { ["reward"] = own }, all);
        if (reply.Get<JsonObject>("soul") is { } soul) RewardResponseMerger.Merge(new() { ["reward"] = soul.DeepClone() }, all);
        return all.Needed("reward");
    }

    /// <summary>A hero's card isn't listed as a material, because the hero himself comes with the reply.</summary>
    static JsonArray Materials(MailInfo letter) => [.. letter.m_RewardMaterials
        .Where(static stack => MaterialsDataStorage.Instance.GetById(stack.m_Id) is { MaterialType: not MaterialType.Unit })
        .Select(static stack => (JsonNode)new JsonObject { ["id"] = stack.m_Id, ["amount"] = stack.m_Amount })];

    /// <summary>Also claims the gifts of letters that are not loaded. Letters that the player keeps, or still has to read, stay without their gifts.</summary>
    public void ClaimAll(Action<PaymentResult> shown) => GameRequest.MailCollectAll(reply =>
    {
        JsonObject told = reply.Needed("reward");
        PaymentResult reward = Helper.ParsePaymentResponse(told);
        Book(reward, told.ContainsKey("avatars") ? told.Texts("avatars") : []);
        PlayerProfile.Instance.TakeTitles(reply);
        foreach (MailInfo letter in m_Mail.Values.Where(static letter => letter.ContainsReward()).ToArray())
        {
            bool isToRead = letter.StaysToBeRead;
            if (!isToRead && !letter.m_IsSaved)
            {
                DeleteMail(letter, sendRequest: false);
                continue;
            }
            letter.TakeRewards();
            if (!isToRead) letter.TryRead();
        }
        ResetNextMailExpireTime();
        UpdateUnreadCounter(force: true);
        shown(reward);
    });

    static void Book(PaymentResult reward, IEnumerable<string> avatars)
    {
        Helper.AddPaymentResultToProfile(reward);
        foreach (string avatar in avatars) PlayerProfile.Instance.TryAddNewAvatar(avatar);
    }

    /// <summary>A letter with a star, or with a text, stays without its gifts.</summary>
    void Empty(MailInfo letter)
    {
        letter.TakeRewards();
        UpdateNextMailExpireTime();
        OnMailUpdated.RaiseSafely();
    }

    void Finish(MailInfo letter)
    {
        DeleteMail(letter, sendRequest: false);
        UpdateNextMailExpireTime();
    }
}
