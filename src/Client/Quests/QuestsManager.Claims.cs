namespace Tyrmoria.Client;

/// <summary>Rewards are booked when the reply arrives; the caller only shows them.</summary>
public sealed partial class QuestsManager
{
    /// <summary>The quest must be ready.</summary>
    /// <param name="shown">called with what was claimed, and the heroes that came with it; all of it is booked already</param>
    /// <param name="ended">called when the quest's time was over a moment before; then a letter brings the reward</param>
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
            // A new day may have begun since the request: its quest isn't claimed.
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

    /// <summary>Claims all quests that are ready, one after the other, and those that become ready by that.</summary>
    /// <param name="shown">called with all rewards as one, which is booked already</param>
    /// <param name="ended">called instead, when the time was over before the first claim</param>
    public void ClaimAll(QuestsSystem system, Action<PaymentResult> shown, Action ended)
    {
        List<PaymentResult> given = [];
        ClaimNext();

        void ClaimNext()
        {
            if (system.Quests.FirstOrDefault(static quest => quest.IsReady()) is { } next) Claim(next, (variant, heroes) =>
            {
                PaymentResult reward = PaymentResult.Of(variant.Rewards);
                reward.m_NewHeroes.AddRange(heroes);
                given.Add(reward);
                ClaimNext();
            }, Finish);
            else Finish();
        }

        void Finish()
        {
            if (given.Count > 0) shown(PaymentResult.Sum(given));
            else ended();
        }
    }

    /// <summary>The calendar's day must be available.</summary>
    /// <param name="shown">called with the reward, which is booked already</param>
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
