namespace Tyrmoria.Client;

/// <summary>The game may be closed while the player thinks about a new attribute.</summary>
public sealed partial class Inventory
{
    /// <summary>He has paid for it and not said yet which values he wants. None when the item has changed since, or is gone.</summary>
    public Reroll? Undecided
    {
        get => field is { IsKept: null } reroll && reroll.Item.Level == reroll.Before.Level
            && GetEquipmentItems(sort: false, includeEquipped: true).Contains(reroll.Item) ? reroll : null;
        internal set;
    }

    /// <param name="told">the item's attributes as they were, and what was done to them</param>
    void ReadUndecided(JsonObject told, IEnumerable<UnitInfo> heroes)
    {
        string? id = told.Get<string>("equipment_id");
        if (Loose.Concat(heroes.SelectMany(static hero => hero.m_Equipment.Values)).FirstOrDefault(item => item.m_Id == id) is not { } item) return;
        EquipmentPlayerItem before = new(item);
        before.UpdateAttributesState(told);
        Undecided = new(before, item, told.GetInt("target_attribute"), told.Get<string>("price") ?? "");
    }
}
