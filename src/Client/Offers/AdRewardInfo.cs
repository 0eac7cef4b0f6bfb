namespace Tyrmoria.Client;

/// <summary>A chest that waits in the shop until its time has come again.</summary>
public sealed class AdRewardInfo(AdRewardData data)
{
    public static event Action<AdRewardInfo>? OnRewardInfoUpdated;

    public AdRewardData Data => data;

    /// <summary>How often it was opened since it last gave something; most give something each time.</summary>
    public int WatchedAdsCounter { get; private set; }
    public DateTime NextWatchTime { get; private set; }

    public bool IsAdAvailable() => NextWatchTime <= ServerTime.UtcNow;

    public void UpdateAdRewardInfo(JsonObject told)
    {
        (NextWatchTime, WatchedAdsCounter) = (told.GetTime("view_time"), told.GetInt("view_counter"));
        OnRewardInfoUpdated.RaiseSafely(this);
    }
}
