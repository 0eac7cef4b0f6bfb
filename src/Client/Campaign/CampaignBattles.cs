namespace Tyrmoria.Client;

/// <summary>Reports campaign battles to the server. The reward of a victory is booked when the reply arrives, whichever screen shows it.</summary>
public static class CampaignBattles
{
    /// <summary>The reward of the last victory, for the screens that show it.</summary>
    public static PaymentResult? LastReward { get; private set; }

    /// <param name="unitsCheck">level and rank of each hero on the field, as <see cref="UnitsCheck"/> returns them for an army</param>
    public static void Start(MissionData mission, MissionDifficulty difficulty, JsonObject? unitsCheck, Action? started = null) =>
        GameRequest.MissionStart(mission.Id, difficulty, unitsCheck, _ => started?.Invoke());

    /// <param name="done">Called with the reply. Its "reward" includes the mission's gold by then, and all of it is booked.</param>
    public static void Win(MissionData mission, MissionDifficulty difficulty, int stage, OnReply? done = null) =>
        GameRequest.MissionWin(mission.Id, difficulty, stage, reply => BookVictory(mission, difficulty, reply, done));

    public static void Lose(MissionData mission, MissionDifficulty difficulty, int stage, OnReply? done = null) =>
        GameRequest.MissionLose(mission.Id, stage, difficulty, reply => done?.Invoke(reply));

    /// <summary>Also called for a victory that came with the report of a lesson. Some victories bring a little more, which is requested first.</summary>
    public static void BookVictory(MissionData mission, MissionDifficulty difficulty, JsonObject reply, OnReply? done = null)
    {
        if (reply.Get<string>("ad_token") is { Length: > 0 } token)
            AdsManager.Instance.ShowMissionWinVideo(token, more => Take(more is null ? reply : RewardResponseMerger.Merge(more, reply)));
        else Take(reply);

        void Take(JsonObject all)
        {
            Book(mission, difficulty, all);
            done?.Invoke(all);
        }
    }

    static void Book(MissionData mission, MissionDifficulty difficulty, JsonObject reply)
    {
        PlayerProfile player = PlayerProfile.Instance;
        // The reply contains only what was in the chest; the mission's own gold is in the balance.
        int gold = mission.GetGoldReward(difficulty, reply.GetTime("timestamp", ServerTime.UtcNow), player);
        if (gold > 0) RewardResponseMerger.Merge(new() { ["reward"] = new JsonObject { ["gold"] = gold } }, reply);
        LastReward = reply.Get<JsonObject>("reward") is { } reward ? Helper.ParsePaymentResponse(reward) : null;
        if (LastReward is not null) Helper.AddPaymentResultToProfile(LastReward);
        if (reply.Get<JsonObject>("lootbox") is { } chest) (LastReward ??= new()).ClosedLootbox = player.AddLootbox(chest).m_Data;
        player.AddCompletedMission(mission.Id, difficulty);
        player.AddExp(mission.AccountXp);
        QuestsManager.Instance.Count(Deed.MissionWon(mission, difficulty));
    }

    public static JsonObject UnitsCheck(PlayerArmyInfo army) =>
        new(army.m_Squads.Select(static squad => KeyValuePair.Create<string, JsonNode?>(squad.m_Hero.m_DbId!, $"{squad.m_Hero.Level}.{squad.m_Hero.Rank}")));
}
