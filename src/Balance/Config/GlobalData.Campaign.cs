using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed partial class GlobalData
{
    /// <summary>How many missions must be won on Normal before each harder campaign opens.</summary>
    public int MissionToUnlockHardCampaign { get; private set; }
    public int MissionToUnlockVeryHardCampaign { get; private set; }

    /// <summary>How long letters with the rewards of scouts and bosses can be claimed.</summary>
    public int MailLifeTimeInSec { get; private set; }

    void ReadCampaign(JsonElement json)
    {
        JsonElement difficulties = json.Object("parallel_difficulty_missions");
        MissionToUnlockHardCampaign = difficulties.GetInt("unlock_hard_from_amount_of_normal");
        MissionToUnlockVeryHardCampaign = difficulties.GetInt("unlock_very_hard_from_amount_of_normal");
        MailLifeTimeInSec = json.GetInt("boss_reward_mail_sec");
    }
}
