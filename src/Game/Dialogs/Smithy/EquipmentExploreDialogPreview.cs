namespace Tyrmoria.Game;

sealed class EquipmentExploreDialogPreview : Preview
{
    static EquipmentExploreDialog Explore => Dialog<EquipmentExploreDialog>();

    static (EquipmentPlayerItem Worn, EquipmentPlayerItem Found) Weapons()
    {
        PlayerProfile player = SampleHeroes.Enter();
        UnitInfo maren = player.GetHero("hero-maren")!;
        return (maren.GetEquippedItem(EquipmentType.Weapon)!, player.Inventory.GetEquipmentForUnit(EquipmentType.Weapon, maren)[^1]);
    }

    protected override void Describe()
    {
        Add("two", static () => { var (worn, found) = Weapons(); Explore.Show(worn, found, false); });
        Add("free", static () =>
        {
            var (worn, _) = Weapons();
            Explore.Show(worn, PlayerProfile.Instance.Inventory.GetEquipment(EquipmentType.Weapon)[0], false);
        });
        Add("worn", static () => Explore.Show(Weapons().Worn, null, false));
        Add("of another player", static () => Explore.Show(Weapons().Worn, null, true));
        Add("enhanced", static () =>
        {
            var (worn, found) = Weapons();
            Explore.ShowEnhanceResult(found, worn, 480);
        });
        Add("fed", static () =>
        {
            EquipmentPlayerItem worn = Weapons().Worn, before = new(worn);
            int needed = worn.GetTotalExpRequiredForLevelCalculated(worn.Level);
            worn.UpdateEquipmentLevelState(EquipmentEnhanceDialogPreview.Told(worn, worn.Level, needed * 2 / 3, growth: 1));
            Explore.ShowEnhanceResult(before, worn, needed * 2 / 3 - before.CurrentExp);
        }, 1.5f);
    }
}
