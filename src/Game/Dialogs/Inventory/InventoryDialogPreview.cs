using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class InventoryDialogPreview : Preview
{
    internal static InventoryDialog Open(InventoryDialog.ViewMode mode, int tab = 0, Action<JsonObject>? change = null)
    {
        ScriptedLine.Use(("NOTIFICATIONS.DELETE", static _ => []), ("EQUIP.SELL", static _ => []), ("MATERIALS.SELL", static _ => []),
            ("UNIT.UNLOCK", static souls => new JsonObject { ["heroes"] = new JsonArray(new JsonObject
            {
                ["id"] = "new-1", ["reference_id"] = MaterialsDataStorage.Instance.GetById(souls.Get<string>("material_id"))!.UnitId,
                ["level"] = 1, ["rank"] = 1,
            }) }));
        SamplePlayer.Enter(change);
        InventoryDialog dialog = Dialog<InventoryDialog>();
        dialog.Show(mode);
        dialog.OnClickTopTab(tab);
        return dialog;
    }

    protected override void Describe()
    {
        Add("materials", static () => Open(InventoryDialog.ViewMode.Materials));
        Add("souls", static () => Open(InventoryDialog.ViewMode.Materials, 2));
        Add("equipment", static () => Open(InventoryDialog.ViewMode.Equipments));
        Add("nothing", static () => Open(InventoryDialog.ViewMode.Materials, 0,
            static told => told["inventory"] = new JsonObject { ["equipment"] = new JsonArray(), ["materials"] = new JsonArray() }));
    }
}

sealed class SellItemDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("a stack", static () =>
        {
            InventoryDialogPreview.Open(InventoryDialog.ViewMode.Materials);
            Dialog<SellItemDialog>().Show(PlayerProfile.Instance.Inventory.GetMaterials()
                .OfType<MaterialPlayerItem>().First(static stack => Sales.Batches(stack) > 3));
        });
        Add("an item", static () =>
        {
            InventoryDialogPreview.Open(InventoryDialog.ViewMode.Equipments);
            Dialog<SellItemDialog>().Show(PlayerProfile.Instance.Inventory.GetEquipmentItems(sort: true, includeEquipped: false)[0]);
        });
    }
}
