using Tyrmoria.Client;

namespace Tyrmoria.Game;

/// <summary>The way to the dialog that tells of an item and compares it with another one.</summary>
static class ItemExploring
{
    const string Screen = "EquipmentExplore";

    public static void Open(EquipmentPlayerItem? worn, EquipmentPlayerItem? found)
    {
        if (Navigator.Current.CanOpen(Screen)) Navigator.Current.Open(Screen, (worn, found));
    }
}
