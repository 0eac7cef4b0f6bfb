namespace Tyrmoria.DevTools;

/// <summary>The chests on the world map.</summary>
sealed class MapMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;

    public override void Load() => GameRequest.UpdateMapRewards(Player.UpdateMapRewards, null!);

    public override void CatchUp()
    {
        if (Player.NeedRefreshMapRewards()) Load();
    }

    [Often(5)]
    public bool OpenChest(Random dice)
    {
        CatchUp();
        Session.Current.Settle();
        if (Player.MapRewardsSpawnIds.Count == 0) return false;
        Session.Current.Wait(done => Player.OpenMapReward(Player.MapRewardsSpawnIds.ElementAt(dice.Next(Player.MapRewardsSpawnIds.Count)), _ => done(), null));
        return true;
    }
}
