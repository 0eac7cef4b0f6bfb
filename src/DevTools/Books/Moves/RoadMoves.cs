using Tyrmoria.Client;

namespace Tyrmoria.DevTools;

/// <summary>The cart with the road loot, fetched or brought at once.</summary>
sealed class RoadMoves : Moves
{
    static IdleGrindInfo Info => PlayerProfile.Instance.IdleGrindInfo!;

    public override void Load() => GameRequest.IdleGrindGetInfo(Info.UpdateInfo);

    [Often(3)]
    public bool FetchRoadLoot(Random dice)
    {
        if (!Info.CanCollectRewards()) return false;
        Session.Current.Wait(static done => IdleGrind.Collect(_ => done(), done));
        return true;
    }

    [Often(3)]
    public bool BringRoadLoot(Random dice)
    {
        if (!PlayerProfile.Instance.TrySpendGems(Info.GetInstantCollectPrice())) return false;
        Session.Current.Wait(static done => IdleGrind.CollectInstant(_ => done()));
        return true;
    }
}
