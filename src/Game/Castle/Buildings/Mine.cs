using System.Collections;

namespace Tyrmoria.Game;

/// <summary>A crystal floats before the opened mine as soon as there is something to collect.</summary>
sealed class Mine : BaseBuilding
{
    const string ClosedScreen = "OpenMine";

    MineDiamond m_Diamond = null!;
    Routine? m_WaitToShowAnimatedDiamondRoutine;

    public override BaseBuildingType GetBuildingType() => BaseBuildingType.mine;
    protected override string TitleTerm => "mine";
    protected override string? Screen => Info.IsOpened() ? base.Screen : ClosedScreen;

    /// <summary>Barred until the player opens it.</summary>
    protected override BuildingStage Stage => Info.IsOpened() ? BuildingStage.Finished : IsRepaired() ? BuildingStage.Closed : BuildingStage.Ruined;

    static MineInfo Info => PlayerProfile.Instance.MineInfo;

    protected override void OnActivate()
    {
        m_Diamond ??= MineDiamond.Create(World, View.Foot, OnDiamondClick);
        MineInfo.OnMineUpgraded += OnUpgraded;
        MineInfo.OnLastCollectionTimeUpdated += WaitForCrystals;
    }

    protected override void OnDeactivate()
    {
        MineInfo.OnMineUpgraded -= OnUpgraded;
        MineInfo.OnLastCollectionTimeUpdated -= WaitForCrystals;
    }

    protected override void OnStart()
    {
        base.OnStart();
        WaitForCrystals();
    }

    void OnUpgraded()
    {
        if (Info.m_Level == 1) StartRoutine(Rebuild());
        WaitForCrystals();
    }

    /// <summary>Shows what is there, or comes back when the next crystal is ready.</summary>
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
