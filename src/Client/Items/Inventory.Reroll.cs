namespace Tyrmoria.Client;

/// <summary>Keeps a reroll while the player decides about the new attribute, because the game may be closed meanwhile.</summary>
public sealed partial class Inventory
{
    /// <summary>
    /// The player has paid for this reroll and hasn't chosen yet between the old and the new values. Null when the item has changed since, or is gone.
    /// </summary>
    public Reroll? Undecided
    {
        get => field is { IsKept: null } reroll && reroll.Item.Level == reroll.Before.Level
            && GetEquipmentItems(sort: false, includeEquipped: true).Contains(reroll.Item) ? reroll : null;
        internal set;
    }

    /// <param name="told">the item's attributes as they were before, and what the reroll was</param>
    void ReadUndecided(JsonObject told, IEnumerable<UnitInfo> heroes)
    {
        string? id = told.Get<string>("equipment_id");
        if (Loose.Concat(heroes.SelectMany(static hero => hero.m_Equipment.Values)).FirstOrDefault(item => item.m_Id == id) is not { } item) return;
        EquipmentPlayerItem before = new(item);
        before.UpdateAttributesState(told);
        Undecided = new(before, item, told.GetInt("target_attribute"), told.Get<string>("price") ?? "");
    }
}
