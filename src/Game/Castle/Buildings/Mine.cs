using System.Collections;

namespace Tyrmoria.Game;

/// <summary>A crystal floats before the opened mine as soon as there is something to collect.</summary>
sealed partial class Mine : BaseBuilding
{
    const string ClosedScreen = "OpenMine";

    MineCrystal m_Diamond = null!;
    Routine? m_WaitToShowAnimatedDiamondRoutine;
    bool m_IsUnderRepair;

    public override BaseBuildingType GetBuildingType() => BaseBuildingType.mine;
    protected override string TitleTerm => "mine";
    protected override string? Screen => Info.IsOpened() ? base.Screen : ClosedScreen;

    /// <summary>The repaired mine looks closed until the player opens it.</summary>
    protected override BuildingStage Stage => Info.IsOpened() ? BuildingStage.Finished : IsRepaired() ? BuildingStage.Closed : BuildingStage.Ruined;

    static MineInfo Info => PlayerProfile.Instance.MineInfo;

    protected override void OnActivate() => m_Diamond ??= MineCrystal.Create(World, View.Foot, OnDiamondClick);

    protected override void OnStart()
    {
        base.OnStart();
        WaitForCrystals();
    }

    /// <summary>If the first level is free, the repair opens the mine as well: the player wouldn't repair it to leave it closed.</summary>
    protected override void OnRepairBegun()
    {
        m_IsUnderRepair = true;
        if (GameData.Instance.Mine.GetMineLevelData(1)?.UnlockCost == 0 && !Info.IsOpened()) Info.TryBuyLevel();
    }

    protected override void OnRepair()
    {
        m_IsUnderRepair = false;
        base.OnRepair();
    }

    protected override bool HasNotification() => !Info.IsOpened() || base.HasNotification();

    [Listens(typeof(MineInfo), nameof(MineInfo.OnMineUpgraded))]
    void OnUpgraded()
    {
        if (Info.m_Level == 1 && !m_IsUnderRepair) StartRoutine(Rebuild());
        SetNotification();
        WaitForCrystals();
    }

    /// <summary>Shows the crystal if there is something to collect. Otherwise it checks again when the next one is ready.</summary>
    [Listens(typeof(MineInfo), nameof(MineInfo.OnLastCollectionTimeUpdated))]
    void WaitForCrystals()
    {
        StopRoutine(m_WaitToShowAnimatedDiamondRoutine);
        bool isReady = IsRepaired() && Info.IsOpened() && Info.GetProducedGemsAmount() > 0;
        m_Diamond.Show(isReady);
        if (!isReady && IsRepaired() && Info.IsOpened()) m_WaitToShowAnimatedDiamondRoutine = StartRoutine(WaitForTick());
    }

    IEnumerator WaitForTick()
    {
        if (GameData.Instance.Mine.GetMineLevelData(Info.m_Level) is not { } level) yield break;
        double seconds = (Info.LastCollectionDateTime.AddSeconds(level.ProduceTime) - ServerTime.UtcNow).TotalSeconds;
        yield return Wait.RealSeconds((float)Math.Max(1, seconds));
        WaitForCrystals();
    }

    void OnDiamondClick()
    {
        if (Info.TryCollectProducedCrystals()) WaitForCrystals();
    }
}
