namespace Tyrmoria.Client;

/// <summary>Rewards along the campaign, claimed one after the other.</summary>
public static class Milestones
{
    /// <summary>Raised when a milestone was claimed; badges and the neighbouring milestones follow it.</summary>
    public static event Action? OnRewardClaimed;

    /// <summary>The milestone must be available to claim.</summary>
    /// <param name="shown">called with the reward, which is booked already</param>
    public static void Claim(GameProgressData step, MissionDifficulty difficulty, Action<PaymentResult> shown)
    {
        string missionId = step.MissionData!.Id;
        GameRequest.GetGameProgressReward(missionId, difficulty, reply =>
        {
            PlayerProfile.Instance.GetMissionInfo(missionId).SetRewarded(difficulty);
            PaymentResult given = Read(step.GetRewardsForDifficulty(difficulty), reply);
            Helper.AddPaymentResultToProfile(given);
            OnRewardClaimed.RaiseSafely();
            shown(given);
        });
    }

    /// <summary>The milestones whose rewards can be claimed now, in their order.</summary>
    public static IEnumerable<GameProgressData> Waiting(MissionDifficulty difficulty) => GameProgressDataStorage.Instance.GetProgressRewards(difficulty)
        .TakeWhile(step => PlayerProfile.Instance.IsMissionCompleted(step.MissionData?.Id, difficulty))
        .Where(step => step.HasRewards() && !PlayerProfile.Instance.GetMissionInfo(step.MissionData!.Id).IsRewarded(difficulty));

    /// <summary>Claims all milestones that can be claimed, in their order.</summary>
    /// <param name="shown">called with all rewards as one, which is booked already</param>
    public static void ClaimAll(MissionDifficulty difficulty, Action<PaymentResult> shown)
    {
        List<PaymentResult> given = [];
        ClaimNext();

        void ClaimNext()
        {
            if (Waiting(difficulty).FirstOrDefault() is { } next) Claim(next, difficulty, reward =>
            {
                given.Add(reward);
                ClaimNext();
            });
            else shown(PaymentResult.Sum(given));
        }
    }

    /// <summary>The chest's contents and new heroes are in the reply; a material is in the balance.</summary>
    static PaymentResult Read(GameProgressRewardData? reward, JsonObject reply)
    {
        PaymentResult given = Helper.ParsePaymentResponse(reply.Get<JsonObject>("lootbox") ?? []);
        PaymentResult heroes = Helper.ParsePaymentResponse(reply.Get<JsonObject>("soul") ?? []);
        given.m_NewHeroes.AddRange(heroes.m_NewHeroes);
        given.m_NewMaterialsAndEquipment.AddRange(heroes.m_NewMaterialsAndEquipment);
        // A hero's card isn't listed as a material, because the hero himself has come with the reply.
        if (MaterialsDataStorage.Instance.GetById(reward?.m_MaterialId) is { MaterialType: not MaterialType.Unit } material)
            given.m_NewMaterialsAndEquipment.Insert(0, new(LootboxContentItemInfo.Type.Material, reward!.m_MaterialAmount, material.Id));
        return given;
    }
}
