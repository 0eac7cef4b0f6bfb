namespace Tyrmoria.Client;

/// <summary>Rewards along the campaign, claimed one after the other.</summary>
public static class Milestones
{
    /// <summary>A milestone was claimed, for badges and for its neighbours.</summary>
    public static event Action? OnRewardClaimed;

    /// <summary>It must be available to claim.</summary>
    /// <param name="shown">gets what is booked already</param>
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

    /// <summary>Those whose rewards can be had now, one after the other.</summary>
    public static IEnumerable<GameProgressData> Waiting(MissionDifficulty difficulty) => GameProgressDataStorage.Instance.GetProgressRewards(difficulty)
        .TakeWhile(step => PlayerProfile.Instance.IsMissionCompleted(step.MissionData?.Id, difficulty))
        .Where(step => step.HasRewards() && !PlayerProfile.Instance.GetMissionInfo(step.MissionData!.Id).IsRewarded(difficulty));

    /// <summary>All that wait, in their order.</summary>
    /// <param name="shown">gets what is booked already, as one reward</param>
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

    /// <summary>The chest's contents and new heroes stand in the reply; a material is known to both sides.</summary>
    static PaymentResult Read(GameProgressRewardData? reward, JsonObject reply)
    {
        PaymentResult given = Helper.ParsePaymentResponse(reply.Get<JsonObject>("lootbox") ?? []);
        PaymentResult heroes = Helper.ParsePaymentResponse(reply.Get<JsonObject>("soul") ?? []);
        given.m_NewHeroes.AddRange(heroes.m_NewHeroes);
        given.m_NewMaterialsAndEquipment.AddRange(heroes.m_NewMaterialsAndEquipment);
        // A card is the hero himself, who has come with the reply.
        if (MaterialsDataStorage.Instance.GetById(reward?.m_MaterialId) is { MaterialType: not MaterialType.Unit } material)
            given.m_NewMaterialsAndEquipment.Insert(0, new(LootboxContentItemInfo.Type.Material, reward!.m_MaterialAmount, material.Id));
        return given;
    }
}
