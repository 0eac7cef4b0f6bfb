/*
 * Books materials in and out. AddMaterial decides by the receipt whether an amount goes to the
 * profile or to a stack. AddToStack and RemoveMaterial change the amount first, then let
 * DropUsedUp delete an empty stack and withdraw its soul notice, and raise OnInventoryChanged
 * last, so that listeners see the final state.
 */
namespace Tyrmoria.Client;

public sealed partial class Inventory
{
    public MaterialPlayerItem? GetMaterial(string? id) => id is null ? null : m_Materials.GetValueOrDefault(id);
    public int GetMaterialsAmount(string? id) => GetMaterial(id)?.Amount ?? 0;

    /// <summary>Books a material that the player gets, as gold, crystals, experience or a stack.</summary>
    public void AddMaterial(string? id, int amount)
    {
        // Unknown materials and amounts of 0 or less are ignored without a message.
        if (amount <= 0 || MaterialsDataStorage.Instance.GetById(id) is not { } data) return;
        switch (data.Receipt)
        {
            case Receipt.Gold: PlayerProfile.Instance.AddGold(amount); break;
            case Receipt.Crystals: PlayerProfile.Instance.AddGems(amount); break;
            case Receipt.Experience: PlayerProfile.Instance.AddExp(amount); break;
            case Receipt.Stack: AddToStack(data, amount); break;
        }
    }

    public void RemoveMaterial(string? id, int amount)
    {
        if (id is null || amount == 0) return;
        if (!m_Materials.TryGetValue(id, out MaterialPlayerItem? stack))
        {
            // Souls may be spent before the reply that brings them.
            if (MaterialsDataStorage.Instance.GetById(id) is not { MaterialType: MaterialType.Soul } soul) return;
            // The new stack starts at 0 so that the removal below can leave a debt for the later
            // gain to pay off.
            m_Materials[id] = stack = new(soul, 0);
        }
        stack.Remove(amount);
        DropUsedUp(stack);
        OnInventoryChanged.RaiseSafely();
    }

    public void RemoveMaterialById(string id)
    {
        if (m_Materials.Remove(id)) OnInventoryChanged.RaiseSafely();
    }

    void AddToStack(MaterialData data, int amount)
    {
        if (!m_Materials.TryGetValue(data.Id, out MaterialPlayerItem? stack)) m_Materials[data.Id] = stack = new(data, 0);
        // Must be asked before the amount changes: the notice is due only when this gain crosses
        // the threshold. If 10 were enough, going from 8 to 12 would give a notice, but 12 to 15
        // wouldn't.
        bool wereEnough = Souls.AreEnough(stack);
        stack.Add(amount);
        // A gain may pay off a debt exactly and leave 0, so this is needed after adding too.
        DropUsedUp(stack);
        if (!wereEnough && Souls.AreEnough(stack)) UINotificationsManager.Instance.AddNewSoulsNotification(data.Id);
        OnInventoryChanged.RaiseSafely();
    }

    void DropUsedUp(MaterialPlayerItem stack)
    {
        // Only exactly 0 is dropped; a stack below zero has to stay, or the debt would be
        // forgotten.
        if (stack.Amount == 0) m_Materials.Remove(stack.m_Data.Id);
        if (stack.m_Data.MaterialType == MaterialType.Soul && !Souls.AreEnough(stack))
            UINotificationsManager.Instance.RemoveNewSoulsNotification(stack.m_Data.Id);
    }
}
