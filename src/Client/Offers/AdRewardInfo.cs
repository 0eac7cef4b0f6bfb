namespace Tyrmoria.Client;

/// <summary>A chest in the shop that can be opened again and again, with a pause in between.</summary>
public sealed class AdRewardInfo(AdRewardData data)
{
    public static event Action<AdRewardInfo>? OnRewardInfoUpdated;

    public AdRewardData Data => data;

    /// <summary>How often the chest was opened since it last gave something. Most chests give something each time.</summary>
    public int WatchedAdsCounter { get; private set; }
    public DateTime NextWatchTime { get; private set; }

    public bool IsAdAvailable() => NextWatchTime <= ServerTime.UtcNow;

    public void UpdateAdRewardInfo(JsonObject told)
    {
        (NextWatchTime, WatchedAdsCounter) = (told.GetTime("view_time"), told.GetInt("view_counter"));
        OnRewardInfoUpdated.RaiseSafely(this);
    }
}
