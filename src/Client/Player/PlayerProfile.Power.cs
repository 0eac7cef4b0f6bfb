namespace Tyrmoria.Client;

/// <summary>
/// Tells the server from time to time how strong the player's heroes are together. The server looks for Arena opponents by their power, so it has to know when
/// the player's has changed.
/// </summary>
public sealed partial class PlayerProfile
{
    double m_LastPostedHeroesPower;

    /// <summary>The time of the last post plus one delay. The next post waits for another delay after it, so there are two delays between posts.</summary>
    public DateTime LastPostedHeroesPowerTime { get; set; } = Never;

    public void TryPostHeroesPower()
    {
        DateTime now = ServerTime.UtcNow;
        if (now < LastPostedHeroesPowerTime + Constants.HeroesPowerPostDelay) return;
        float power = 0;
        foreach (UnitInfo hero in PlayerHeroes.Values) power += hero.GetPower();
        double rounded = Math.Round((double)power, MidpointRounding.ToEven);
        if (rounded == m_LastPostedHeroesPower) return;
        m_LastPostedHeroesPower = rounded;
        LastPostedHeroesPowerTime = now + Constants.HeroesPowerPostDelay;
        GameRequest.PostHeroesPower(rounded);
    }
}
