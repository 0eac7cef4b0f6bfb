using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The player gives Saril a weapon. Her other items are equipped in the same way.</summary>
sealed class HeroEquip : Lesson
{
    public HeroEquip(TutorialGroupType group) : base(group) => AtHero(Cast.Saril, Arm);

    protected override bool Expects(string action, JsonObject? payload) => action is "EQUIP.SET" or "EQUIP.SWAP";
    protected override bool GathersActions => true;
    protected override bool AlwaysLists => true;

    void Arm()
    {
        if (CanOpen("EquipmentExplore") && Player.FindHeroByGameDataId(Cast.Saril) is { } saril && saril.GetEquippedItem(EquipmentType.Weapon) is null &&
            Player.Inventory.GetEquipmentForUnit(EquipmentType.Weapon, saril) is [var weapon, ..])
            Add(new ShowStoryDialogue(Lines.Dress, "hero.weapon"), new ClickButton("hero.weapon"),
                new ClickButton($"hero.item:{weapon.m_Id}"), new ClickButton("item.equip"));
    }
}
