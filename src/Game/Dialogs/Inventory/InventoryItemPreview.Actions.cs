namespace Tyrmoria.Game;

public sealed partial class InventoryItemPreview
{
    const string MageTower = "MageTower";

    static BaseDialog Bags => UIManager.Instance!.GetDialog<InventoryDialog>()!;

    void OnActionButton()
    {
        if (m_ItemInfo is EquipmentPlayerItem item) Navigator.Current.Open(ItemExploring.Smithy, item);
        else if (m_ItemInfo is not MaterialPlayerItem stack) return;
        else if (stack.m_Data.MaterialType == MaterialType.SoulStone) Navigator.Current.Open(MageTower, stack.m_Data.Id);
        else if (stack.m_Data.MaterialType == MaterialType.Soul) Call(stack);
    }

    void OnButtonSell()
    {
        if (m_ItemInfo is not null) UIManager.Instance!.GetDialog<SellItemDialog>()?.Show(m_ItemInfo);
    }

    static void Call(MaterialPlayerItem souls)
    {
        if (!Souls.AreEnough(souls))
        {
            Navigator.Current.Toast(Localization.Format("need_souls_to_unlock_hero", Souls.Needed(souls.m_Data)));
            return;
        }
        if (!PlayerProfile.Instance.EnoughSlotsForHeroes(1))
        {
            Navigator.Current.Open("ExpandHeroesCollection");
            return;
        }
        BaseDialog bags = Bags;
        bags.Waiting.Hold();
        Souls.TryCall(souls, heroes =>
        {
            bags.Waiting.End();
            foreach (UnitInfo hero in heroes) UIManager.Instance?.GetDialog<NewHeroDialog>()?.Show(hero.GetData()!);
        });
    }
}
