/*
 * Registers sample states of the explore dialog, from a single item to the result of an
 * enhancement. Each entry enters the sample player first, directly or through Weapons, and then
 * shows that player's items.
 */
namespace Tyrmoria.Game;

sealed class EquipmentExploreDialogPreview : Preview
{
    static EquipmentExploreDialog Explore => Dialog<EquipmentExploreDialog>();

    static UnitInfo Maren => PlayerProfile.Instance.GetHero("hero-maren")!;

    static (EquipmentPlayerItem Worn, EquipmentPlayerItem Found) Weapons()
    {
        // Maren is looked up in PlayerProfile.Instance at each use, so the sample player is
        // entered first. The list needs at least one weapon, because [^1] takes its last.
        PlayerProfile player = SampleHeroes.Enter();
        return (Maren.GetEquippedItem(EquipmentType.Weapon)!, player.Inventory.GetEquipmentForUnit(EquipmentType.Weapon, Maren)[^1]);
    }

    protected override void Describe()
    {
        Add("two", static () => { var (worn, found) = Weapons(); Explore.Show(worn, found, false, Maren); });
        Add("free", static () =>
        {
            var (worn, _) = Weapons();
            Explore.Show(worn, PlayerProfile.Instance.Inventory.GetEquipment(EquipmentType.Weapon)[0], false, Maren);
        });
        Add("worn", static () => Explore.Show(Weapons().Worn, null, false));
        Add("of another player", static () => Explore.Show(Weapons().Worn, null, true));
        Add("a third of two", static () =>
        {
            PlayerProfile player = SampleHeroes.Enter();
            UnitInfo osric = player.GetHero("hero-osric")!;
            osric.EquipItem(player.Inventory.GetEquipmentItem("item-greaves_of_the_quarry")!);
            Explore.Show(osric.GetEquippedItem(EquipmentType.Weapon), null, false);
        });
        Add("enhanced", static () =>
        {
            var (worn, found) = Weapons();
            // Two different weapons pose as before and after, so the level gain is the difference
            // of their levels.
            Explore.ShowEnhanceResult(found, worn, 480);
        });
        Add("fed", static () =>
        {
            // The copy is made before the update, because the dialog compares both states. With
            // 100 needed, needed * 2 / 3 is 66 in whole numbers; with 10 held before, 56 counts as
            // gained.
            EquipmentPlayerItem worn = Weapons().Worn, before = new(worn);
            int needed = worn.GetTotalExpRequiredForLevelCalculated(worn.Level);
            worn.UpdateEquipmentLevelState(EquipmentEnhanceDialogPreview.Told(worn, worn.Level, needed * 2 / 3, growth: 1));
            Explore.ShowEnhanceResult(before, worn, needed * 2 / 3 - before.CurrentExp);
        }, 1.5f);
    }
}
