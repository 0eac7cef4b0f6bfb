namespace Tyrmoria.Game;

/// <summary>One day of the calendar.</summary>
public sealed class LoginQuestItem : Behaviour
{
    [FromLayout] Card m_Frame = null!;
    [FromLayout] BaseItemCell m_ItemCell = null!;
    [FromLayout] Icon m_Checkmark = null!;
    [FromLayout] Label m_DayText = null!;
    [FromLayout] Widget m_NewHeroIcon = null!;
    [FromLayout] Button m_BtnCollect = null!;

    LoginQuestData m_Data = null!;

    MaterialData? Material => MaterialsDataStorage.Instance.GetById(m_Data.MaterialId);

    public void SetInfo(LoginQuestData data)
    {
        m_Data = data;
        m_DayText.Text = Localization.Format("day", QuestsManager.Instance.LoginQuest?.NumberOf(data) ?? data.Day);
        if (data.EquipmentId is not null || data.MaterialId is not null) m_ItemCell.SetupItemContent(data.EquipmentId, data.MaterialId, data.MaterialAmount);
        else if (data.Crystals > 0) m_ItemCell.SetupCurrencyContent(isGold: false, data.Crystals);
        else if (data.Gold > 0) m_ItemCell.SetupCurrencyContent(isGold: true, data.Gold);
        else if (LootsDataStorage.Instance.GetById(data.LootId) is { } loot) m_ItemCell.SetupLootContent(loot);
        m_NewHeroIcon.SetActive(Material is { MaterialType: MaterialType.Soul } soul && PlayerProfile.Instance.FindHeroByGameDataId(soul.UnitId) is null);
        UpdateState();
    }

    public void UpdateState()
    {
        if (QuestsManager.Instance.LoginQuest is not { } player) return;
        int passed = (m_Data.Cycle, m_Data.Day).CompareTo((player.GetCurrentCycle(), player.GetCurrentDayNum()));
        bool isCollected = passed < 0, isToday = passed == 0 && player.IsAvailable();
        m_Frame.Look = isCollected ? CardLook.Done : isToday ? CardLook.Ready : CardLook.Plain;
        m_ItemCell.HasShadow = isCollected;
        m_Checkmark.SetActive(isCollected);
        m_DayText.SetActive(!isToday);
        m_BtnCollect.SetActive(isToday);
    }

    /// <summary>Opens a page about a hero, an item or a loot. Everything else gets a short hint.</summary>
    void OnClick()
    {
        if (Material is { MaterialType: MaterialType.Soul or MaterialType.Unit } person && Navigator.Current.CanOpen("HeroInfo"))
        {
            if (UnitsDataStorage.Instance.GetById(person.UnitId) is { } hero) Navigator.Current.Open("HeroInfo", new UnitInfo(hero));
        }
        else if (EquipmentDataStorage.Instance.GetById(m_Data.EquipmentId) is { } item)
            UIManager.Instance?.GetDialog<ReceiveItemDialog>()?.ShowStockEquipInfo(item);
        else if (LootsDataStorage.Instance.GetById(m_Data.LootId) is { } loot) UIManager.Instance?.GetDialog<LootboxContentDialog>()?.ShowLootItems(loot);
        else m_ItemCell.Tell();
    }

    void OnClickCollect()
    {
        QuestsDialog dialog = Object.GetInParents<QuestsDialog>()!;
        dialog.Waiting.Hold();
        QuestsManager.Instance.CollectLoginReward(given =>
        {
            dialog.Waiting.End();
            dialog.GetView(QuestsDialog.TabType.Login).ShowView();
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(given, RewardSource.LoginQuest);
        });
    }
}
