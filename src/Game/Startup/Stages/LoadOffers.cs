namespace Tyrmoria.Game;

/// <summary>Fetches the offers that are open to the player. If that fails, the game starts without them.</summary>
sealed class LoadOffers : LoadingStage
{
    protected override void OnStart()
    {
        PromoOffersManager.OnOffersUpdateFinished += Take;
        PromoOffersManager.Instance.RefreshOffers(force: true);
    }

    public override void Abandon() => PromoOffersManager.OnOffersUpdateFinished -= Take;

    void Take()
    {
        PromoOffersManager.OnOffersUpdateFinished -= Take;
        PromoOffersManager.Instance.FixOffersOnLogin();
        Finish();
    }
}
