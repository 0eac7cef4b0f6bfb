namespace Tyrmoria.DevTools;

/// <summary>The camp: what was gathered on the road while the player was away.</summary>
sealed class RoadMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;

    public override void Load() => GameRequest.IdleGrindGetInfo(Player.IdleGrindInfo.UpdateInfo);

    public override void CatchUp()
    {
        if (Player.IdleGrindInfo.GetSecondsToRefresh() <= 0) Load();
    }

    public bool CollectLoot(Random dice)
    {
        if (!Player.IdleGrindInfo.CanCollectRewards()) return false;
        Session.Current.Wait(static done => IdleGrind.Collect(_ => done(), done));
        return true;
    }

    [Often(2)]
    public bool CollectAtOnce(Random dice)
    {
        if (!Player.TrySpendGems(Player.IdleGrindInfo.GetInstantCollectPrice())) return false;
        IdleGrind.CollectInstant(static _ => { });
        return true;
    }
}
