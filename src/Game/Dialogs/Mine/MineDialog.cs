using System.Collections;
using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>The running mine: what it digs, what lies ready, and what the next level costs.</summary>
[ScreenName("Mine")]
public sealed partial class MineDialog : BaseDialog
{
    [FromLayout] Label m_Title = null!;
    [FromLayout] Label m_TopCrystalProduceAmountText = null!;
    [FromLayout] Label m_TopCrystalProduceTimeText = null!;
    [FromLayout] Label m_BottomPanelTopText = null!;
    [FromLayout] Label m_BottomPanelBottomText = null!;
    [FromLayout] Label m_DiamondsReadyText = null!;
    [FromLayout] Label m_MineMaxLevelText = null!;
    [FromLayout] PriceButton m_UpgradeButton = null!;
    [FromLayout] Button m_CollectButton = null!;
    [FromLayout] CustomProgress m_ProductionProgressBar = null!;
    [FromLayout] Box m_DiamondTilesContainer = null!;
    [FromLayout] LayoutTemplate m_Tile = null!;

    const float StorageWidth = 704, StorageHeight = 164, TileGap = 4, EmptyPlace = 0.16f;

    readonly List<Icon> m_Tiles = [];
    Routine? m_Production;

    static MineInfo Info => PlayerProfile.Instance.MineInfo;
    static MineLevelData? Level(int level) => GameData.Instance.Mine.GetMineLevelData(level);

    /// <summary>Opens the offer to open the mine while it is still closed, so that callers needn't check that.</summary>
    protected internal override void Open(object? what)
    {
        if (Info.IsOpened()) Show();
        else UIManager.Instance?.GetDialog<OpenMineDialog>()?.Show();
    }

    protected override void OnShow()
    {
        base.OnShow();
        Refresh();
    }

    protected override void OnHide()
    {
        m_Production?.Stop();
        base.OnHide();
    }

    [Listens(typeof(MineInfo), nameof(MineInfo.OnMineUpgraded))]
    void Refresh()
    {
        if (Level(Info.m_Level) is not { } level) return;
        RefreshView(level);
        FillStorage();
        m_Production?.Stop();
        m_Production = StartRoutine(Produce(level));
    }

    void RefreshView(MineLevelData level)
    {
        TimeSpan tick = TimeSpan.FromSeconds(level.ProduceTime);
        m_Title.Text = Localization.Format("mine_title", Info.m_Level);
        m_TopCrystalProduceAmountText.Text = level.GemsPerTick.ToString(CultureInfo.InvariantCulture);
        m_TopCrystalProduceTimeText.Text = Localization.Format("mine_produce_time", UIHelper.TimeLeft(tick));
        m_BottomPanelTopText.Text = UIHelper.NameAndValue(Localization.Get("mine_storage"), Localization.Format("mine_storage_cap", level.GemsStorageCapacity));
        LayOutStorage(level.GemsStorageCapacity);
        MineLevelData? next = Level(Info.m_Level + 1);
        m_UpgradeButton.Object.SetActive(next is not null);
        m_MineMaxLevelText.SetActive(next is null);
        m_UpgradeButton.Show(Cost.Gems(next?.UnlockCost ?? 0));
    }

    [Listens(typeof(MineInfo), nameof(MineInfo.OnLastCollectionTimeUpdated))]
    void FillStorage()
    {
        int ready = Info.GetProducedGemsAmount();
        m_CollectButton.Style = ready > 0 ? ButtonStyle.Go : ButtonStyle.Asleep;
        m_DiamondsReadyText.Text = Localization.Format("mine_gems_ready", ready);
        for (int i = 0; i < m_Tiles.Count; i++) (m_Tiles[i].Look, m_Tiles[i].Alpha) = i < ready ? (IconLook.Normal, 1) : (IconLook.Empty, EmptyPlace);
    }

    /// <summary>Lays out one tile for each crystal that the storage can hold, as large as there is room for.</summary>
    void LayOutStorage(int capacity)
    {
        while (m_Tiles.Count < capacity) m_Tiles.Add((Icon)m_Tile.Create(m_DiamondTilesContainer));
        (int columns, int rows, float side) = Enumerable.Range(1, capacity).Select(rows => (Columns: (capacity + rows - 1) / rows, Rows: rows))
            .Select(static shape => (shape.Columns, shape.Rows, Side: MathF.Min(StorageWidth / shape.Columns, StorageHeight / shape.Rows)))
            .MaxBy(static shape => shape.Side);
        m_DiamondTilesContainer.Columns = columns;
        m_DiamondTilesContainer.CellHeight = StorageHeight / rows - TileGap;
        for (int i = 0; i < m_Tiles.Count; i++)
        {
            m_Tiles[i].SetActive(i < capacity);
            m_Tiles[i].Side = side - TileGap;
        }
    }

    /// <summary>Updates the progress once a second, by the server's clock. While the storage is full, the bar stays full.</summary>
    IEnumerator Produce(MineLevelData level)
    {
        for (int shown = Info.GetProducedGemsAmount(); ;)
        {
            if (Info.GetProducedGemsAmount() is var ready && ready != shown) FillStorage();
            shown = ready;
            if (Info.IsStorageFilled())
            {
                m_ProductionProgressBar.SetProgress(1, 1, showText: true);
                m_ProductionProgressBar.SetValueText(Localization.Get("storage_filled"));
                m_BottomPanelBottomText.Text = "";
            }
            else
            {
                TimeSpan left = Info.NextTickTime - ServerTime.UtcNow;
                m_BottomPanelBottomText.Text = Localization.Format("mine_storage_fill_time", UIHelper.TimeLeft(Info.FullTime - ServerTime.UtcNow));
                m_ProductionProgressBar.SetProgressAsTimer(left, level.ProduceTime - left.TotalSeconds, level.ProduceTime, showText: true);
            }
            yield return Wait.RealSeconds(1);
        }
    }

    void OnClickCollect()
    {
        if (Info.TryCollectProducedCrystals()) Refresh();
        else Navigator.Tell("mine_need_produce_gems_to_collect");
    }

    void OnClickUpgrade() => UIManager.Instance?.GetDialog<ConfirmUpgradeMineDialog>()?.ShowUpgradeMineDialog();

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Mine);
}
