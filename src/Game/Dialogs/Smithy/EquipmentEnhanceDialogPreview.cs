/*
 * Opens the smithy's dialogs on the sample heroes with scripted replies. The cases of the smithy
 * go through Open, which enters the sample, scripts the requests and shows the worn weapon. Told
 * builds the reply for a changed item, and the preview of the reroll result uses it too, to alter
 * an item directly without a request.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class EquipmentEnhanceDialogPreview : Preview
{
    static EquipmentEnhanceDialog Smithy => Dialog<EquipmentEnhanceDialog>();

    static EquipmentPlayerItem Open(Action<JsonObject>? change = null)
    {
        PlayerProfile player = SampleHeroes.Enter(change);
        EquipmentPlayerItem weapon = player.GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!;
        // Runs when a request is answered, so it starts from the weapon's values at that moment: a
        // weapon at level 3 is told to be at level 4, and an attribute of 200 becomes 220.
        JsonObject Answer(JsonObject _) => Told(weapon, weapon.Level + 1, 0, growth: 1.1f);
        // The replies must be in place before the dialog opens and can send requests.
        ScriptedLine.Use(("SMITHY.ENHANCE", Answer), ("SMITHY.REROLL", Answer), ("SMITHY.REROLL.ROLLBACK", Answer),
            ("SMITHY.REROLL.KEEP", static _ => []));
        Smithy.ShowEnhance(weapon);
        return weapon;
    }

    /// <summary>What the server tells of an item that has been at the smithy.</summary>
    public static JsonObject Told(EquipmentPlayerItem item, int level, int exp, float growth) => new()
    {
        ["level"] = level, ["enhance_xp"] = exp,
        ["attributes"] = new JsonArray([.. item.Attributes.Select(one => new JsonObject
        {
            ["head"] = AttributeNames.Of(one.Type), ["val"] = one.Value * growth,
            ["ix"] = one.Index, ["ref"] = one.EquipmentAttributeDataId, ["enh"] = one.UpgradeLevel,
        })]),
    };

    protected override void Describe()
    {
        Add("enhance", static () => Open());
        Add("chosen", static () => Open(), press: "ActionButton");
        Add("never enhanced", static () =>
        {
            Open();
            // Replaces the worn weapon that Open has shown with one from the inventory that is
            // still at level 0.
            Smithy.ShowEnhance(PlayerProfile.Instance.Inventory.GetEquipment(EquipmentType.Weapon).Find(static item => item.Level == 0));
        });
        Add("highest level", static () => Open(static told =>
        {
            // Changes the sample data of all equipment, not just the weapon, so the other items
            // are at the highest level as well.
            foreach (JsonNode? item in told["inventory"]!["equipment"]!.AsArray()) item!["level"] = GameData.Instance.Global.MaxEnhanceLevel;
        }));
        Add("nothing to use", static () => Open(static told => told["inventory"]!["materials"] = new JsonArray()));
        Add("reroll", static () =>
        {
            Open();
            Smithy.OnClickTab(1);
        });
    }
}

sealed class EquipmentRerollResultDialogPreview : Preview
{
    /// <summary>One attribute has become another.</summary>
    static void Show(AttributeType type, float value, bool isWorn = true)
    {
        PlayerProfile player = SampleHeroes.Enter();
        // An item that nobody wears is chosen by its number of attributes, because the second one
        // is replaced below. The copy has to be made before the update, or the result would have
        // no old values to compare with.
        EquipmentPlayerItem item = isWorn ? player.GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!
            : player.Inventory.GetEquipment(EquipmentType.Weapon).MaxBy(static one => one.Attributes.Length)!, before = new(item);
        // With a growth of 1 all values stay the same, so the attribute at index 1 is the only
        // difference. The same index is passed to the result dialog.
        JsonObject told = EquipmentEnhanceDialogPreview.Told(item, item.Level, item.CurrentExp, growth: 1);
        (told["attributes"]![1]!["head"], told["attributes"]![1]!["val"]) = (AttributeNames.Of(type), value);
        item.UpdateAttributesState(told);
        ScriptedLine.Use(("SMITHY.REROLL.KEEP", static _ => []),
            ("SMITHY.REROLL.ROLLBACK", static _ => new JsonObject { ["attributes"] = new JsonArray() }));
        Dialog<EquipmentRerollResultDialog>().ShowRerollResult(new(before, item, 1, "gold"));
    }

    protected override void Describe()
    {
        Add("usual", static () => Show(AttributeType.Hp, 5000));
        Add("worse", static () => Show(AttributeType.Hp, 10));
        // Looks for the item in the inventory instead of on the hero.
        Add("nobody wears it", static () => Show(AttributeType.Acc, 0.5f, isWorn: false));
    }
}

sealed class SmithyItemsDialogPreview : Preview
{
    protected override void Describe() => Add("usual", static () =>
    {
        PlayerProfile player = SampleHeroes.Enter();
        // Choosing an item does nothing here, as there is no smithy behind the dialog to receive
        // it.
        Dialog<SmithyItemsDialog>().Show(player.GetHero("hero-maren")!.GetEquippedItem(EquipmentType.Weapon)!, static _ => { });
    });
}
