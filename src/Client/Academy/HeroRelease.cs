namespace Tyrmoria.Client;

/// <summary>Releases heroes, who leave something behind. They are gone at once; the server's reply says what they leave.</summary>
public static class HeroRelease
{
    /// <param name="done">called with what they leave, which is booked already</param>
    public static void Release(IReadOnlyCollection<UnitInfo> heroes, Action<PaymentResult>? done = null)
    {
        if (heroes.Count == 0) return;
        PlayerProfile.Instance.TakeOutOfArmies(heroes);
        foreach (UnitInfo hero in heroes) PlayerProfile.Instance.RemoveHero(hero);
        GameRequest.UnitsDecompose(heroes.Select(static hero => hero.m_DbId!), reply =>
        {
            PaymentResult left = Helper.ParsePaymentResponse(reply.Needed("reward"));
            Helper.AddPaymentResultToProfile(left);
            done?.Invoke(left);
        });
    }
}
