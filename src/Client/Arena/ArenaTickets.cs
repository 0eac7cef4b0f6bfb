namespace Tyrmoria.Client;

public static class ArenaTickets
{
    /// <summary>Fills up the tickets for crystals; each purchase of a day costs more. False when there aren't enough crystals.</summary>
    public static bool TryBuy()
    {
        PlayerProfile player = PlayerProfile.Instance;
        player.TryResetPvpTicketsRefreshStep();
        int step = player.PvpTicketsRefreshStep, price = GameData.Instance.PvPData.GetTicketsRefreshPrice(step);
        if (!player.EnoughGems(price, redirectToShopOnFail: true)) return false;
        GameRequest.PvpRefreshPvpTickets();
        player.SetPvpTicketsAmount(GameData.Instance.PvPData.PvpTicketsAmount);
        player.SetPvpTicketsRefreshStep(step + 1);
        player.TrySpendGems(price);
        return true;
    }
}
