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
