namespace Tyrmoria.Client;

public enum InventoryItemType { Equipment, Material }

public interface IInventoryItem
{
    InventoryItemType GetItemType();

    /// <summary>The experience that it gives to an item that is enhanced with it.</summary>
    int GetEnhanceExpValue();
}
