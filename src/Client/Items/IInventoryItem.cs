namespace Tyrmoria.Client;

public enum InventoryItemType { Equipment, Material }

public interface IInventoryItem
{
    InventoryItemType GetItemType();

    /// <summary>Experience that it gives when it is fed to an item.</summary>
    int GetEnhanceExpValue();
}
