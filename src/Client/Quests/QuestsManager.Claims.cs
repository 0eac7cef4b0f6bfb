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

    /// <summary>All that wait there, one after the other, and what becomes ready by that.</summary>
    /// <param name="shown">gets what is booked already, as one reward</param>
    /// <param name="ended">instead, when the time was over before the first of them</param>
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
