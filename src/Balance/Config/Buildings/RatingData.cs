using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class RatingData() : BuildingData("ratings")
{
    public string RequiredMission { get; private set; } = "";
    public string ResetTimerId { get; private set; } = "";

    /// <summary>The material that a season of the experience rating gives.</summary>
    public string RewardMaterial { get; private set; } = "";

    public int[] m_ResetRewards { get; private set; } = [];

    /// <summary>The amount of the reward for a place in the rating, counted from 1.</summary>
    public int GetXpRewards(int step) => m_ResetRewards.Inside(step - 1);

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredMission = json.TextOrEmpty("required_mission");
        ResetTimerId = json.TextOrEmpty("xp_reset_timer");
        RewardMaterial = json.TextOrEmpty("xp_season_reward_material");
        if (json.Has("xp_reset_rewards")) m_ResetRewards = json.Steps("xp_reset_rewards", "amount");
    }
}
