using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Saril gets a weapon and something thick to wear.</summary>
sealed class HeroEquip : Lesson
{
    public HeroEquip(TutorialGroupType group) : base(group) => AtHero(Cast.Saril, Dress);

    protected override bool Expects(string action, JsonObject? payload) => action is "EQUIP.SET" or "EQUIP.SWAP";
    protected override bool GathersActions => true;
    protected override bool AlwaysLists => true;

    void Dress()
    {
        if (!CanOpen("EquipmentExplore")) return;
        Add(new ShowStoryDialogue(Lines.Dress, "hero.weapon"));
        Equip("hero.weapon", EquipmentType.Weapon);
        Equip("hero.body", EquipmentType.Body);
    }

    void Equip(string slot, EquipmentType type)
    {
        if (Player.FindHeroByGameDataId(Cast.Saril) is { } saril && Player.Inventory.GetEquipmentForUnit(type, saril) is [var item, ..])
            Add(new ClickButton(slot), new ClickButton($"hero.item:{item.m_Id}"), new ClickButton("item.equip"));
    }
}
