namespace Tyrmoria.Client;

/// <summary>Rewards are the player's when the reply arrives; whoever asked only shows them.</summary>
public sealed partial class QuestsManager
{
    /// <summary>The quest must be ready.</summary>
    /// <param name="shown">gets what was claimed, and the heroes that came with it; all is booked already</param>
    /// <param name="ended">its time was over a moment before, and a letter brings the reward</param>
    public void Claim(QuestInfo quest, Action<QuestVariantData, IReadOnlyList<UnitInfo>> shown, Action? ended = null)
    {
        QuestVariantData variant = quest.GetActualQuestVariant()!.Data;
        QuestsSystem system = SystemOf(quest.Data);
        DateTime round = system.RefreshTime;
        Action<string, string, OnReply, OnError> send = quest.Data switch
        {
            DailyQuestData => GameRequest.DailyQuestGetReward,
            RepetitiveQuestData => GameRequest.RepetitiveQuestGetReward,
            _ => GameRequest.MainQuestGetReward,
        };
        send(quest.Data.Id, variant.Id!, reply =>
        {
            List<UnitInfo> heroes = reply.Get<JsonObject>("soul") is { } told ? Helper.AddNewHeroesToProfile(told) : [];
            foreach ((MaterialData material, int amount) in variant.Rewards) PlayerProfile.Instance.Inventory.AddMaterial(material.Id, amount);
            // A new day may have begun since: its quest isn't claimed.
            if (system.RefreshTime == round) QuestCounting.Claim(this, quest.Data);
            OnQuestRewardNotification.RaiseSafely();
            shown(variant, heroes);
        }, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.QuestHasEnded) return false;
            MailManager.Instance.UpdateUnreadCounter(force: true);
            ended?.Invoke();
            return true;
        });
    }

    /// <summary>The calendar's day must be available.</summary>
    /// <param name="shown">gets what is booked already</param>
    public void CollectLoginReward(Action<PaymentResult> shown)
    {
        LoginQuestData day = LoginQuest!.GetCurrentData()!;
        GameRequest.LoginQuestGetReward(reply =>
        {
            PaymentResult given = day.IsTold ? Helper.ParsePaymentResponse(reply) : PaymentResult.Of(day.Rewards);
            Helper.AddPaymentResultToProfile(given);
            LoginQuest?.UpdateLoginQuestInfo(reply);
            OnQuestRewardNotification.RaiseSafely();
            shown(given);
        });
    }
}
