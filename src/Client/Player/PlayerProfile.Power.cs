namespace Tyrmoria.Client;

/// <summary>Tells the server from time to time how strong the player's heroes are together; ratings live on it.</summary>
public sealed partial class PlayerProfile
{
    double m_LastPostedHeroesPower;

    /// <summary>One delay after the last post: with the delay that is waited for, two posts lie two of them apart.</summary>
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
