using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>A chest on land or a barrel on the water, which the player can open.</summary>
sealed class MapRewardObject(SpawnData spawn) : BaseMapObject
{
    static readonly Vector2 s_Corner = new(14, -Side);

    public override SpawnData Spawn => spawn;
    protected override string Drawing => spawn.IsOnWater ? "i_mark_barrel" : "i_mark_chest";

    /// <summary>Adds the same badge that has led the player to the map.</summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        _ = new Badge("new", View) { Position = s_Corner };
    }

    protected override void Start() => Hop(every: 3 + Place.Position.X % 2);

    public static IEnumerable<BaseMapObject> CreateAll() =>
        PlayerProfile.Instance.MapRewardsSpawnIds.Select(SpawnsDataStorage.Instance.GetById)
            .OfType<SpawnData>().Select(static spawn => new MapRewardObject(spawn));

    protected override void OnClick()
    {
        UIManager manager = UIManager.Instance!;
        manager.ShowGlobalLoadingIndicator();
        manager.ShowGlobalLockPanel();
        PlayerProfile.Instance.OpenMapReward(spawn.Id, reward =>
        {
            Leave();
            manager.GetDialog<RewardDialog>()?.Show(reward, RewardSource.Map);
        }, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.NoSuchChest) return false;
            manager.ShowNotifyPopup(Localization.Get("map_chest_reward_unavailable"));
            PlayerProfile.Instance.RemoveMapReward(spawn.Id);
            Leave();
            Map.Instance?.RenewChests();
            return true;
        });

        void Leave()
        {
            manager.HideGlobalLoadingIndicator();
            manager.HideGlobalLockPanel();
            Object.Destroy();
        }
    }
}
