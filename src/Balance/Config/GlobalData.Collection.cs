/*
 * Provides the souls that unlock a hero and the prices for enlarging the hero collection, all read
 * by ReadCollection. Both expansion prices come from the list 'expand_slots_price', one from its
 * 'crystals' and one from its 'gold', so the same step means the same expansion in both.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>Unlocking heroes, and room for them.</summary>
public sealed partial class GlobalData
{
    /// <summary>The souls that unlock a hero of each rarity, Common first.</summary>
    public int[] m_SoulsToUnlock { get; private set; } = [];

    public int CollectionSlotsExpandStepSize { get; private set; }
    public int[] m_CollectionExplandStepCrystalsPrice { get; private set; } = [];
    public int[] m_CollectionExplandStepGoldPrice { get; private set; } = [];

    /// <summary>
    /// The number of the rarity is the index, so the list must follow the order of the enum and
    /// leave no rarity out.
    /// </summary>
    public int GetSoulsToUnlockAmount(Rarity rarity) => m_SoulsToUnlock.Inside((int)rarity);
    /// <summary>
    /// Steps count from 0, so the first expansion reads the first entry.
    /// </summary>
    public int GetCollectionExpandGoldPrice(int currentStep) => m_CollectionExplandStepGoldPrice.PriceAt(currentStep);
    public int GetCollectionExpandCrystalsPrice(int currentStep) => m_CollectionExplandStepCrystalsPrice.PriceAt(currentStep);

    void ReadCollection(JsonElement json)
    {
        m_SoulsToUnlock = json.Steps("soulsToUnlock", "souls");
        JsonElement collection = json.Object("heroes_collection");
        CollectionSlotsExpandStepSize = collection.GetInt("expand_slots_amount");
        m_CollectionExplandStepCrystalsPrice = collection.Prices("expand_slots_price", "crystals");
        m_CollectionExplandStepGoldPrice = collection.Prices("expand_slots_price", "gold");
    }
}
