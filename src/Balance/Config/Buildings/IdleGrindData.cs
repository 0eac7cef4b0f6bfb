using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>What is collected while the player is away.</summary>
public sealed class IdleGrindData() : GameDataBase("idleGrind")
{
    /// <summary>Seconds until the chest is full.</summary>
    public int MaxCollectingSeconds { get; private set; }

    public int CollectingFrameSeconds { get; private set; }
    public int m_TicksForMission { get; private set; }
    public int[] m_InstantCollectPrices { get; private set; } = [];

    public int GetInstantCollectPrice(int step) => m_InstantCollectPrices.PriceAt(step);

    public int GetMissionTicksInMinutes() =>
        CollectingFrameSeconds <= 0 ? 0 : (int)MathF.Floor(m_TicksForMission / (CollectingFrameSeconds / 60f));

    /// <summary>The road's rewards are counted in missions, each of which takes a number of ticks.</summary>
    public double CountMissions(TimeSpan time) => Math.Floor(time.TotalSeconds / CollectingFrameSeconds) / Math.Max(1, GetMissionTicksInMinutes());

    protected override void OnInit(JsonElement json)
    {
        MaxCollectingSeconds = json.GetInt("max_chest_collecting_seconds", 60);
        CollectingFrameSeconds = json.GetInt("chest_collecting_time_frame_seconds", 60);
        m_TicksForMission = json.GetInt("how_much_ticks_for_complete_mission", 60);
        m_InstantCollectPrices = json.Prices("chest_instant_collect", "crystals");
    }
}
