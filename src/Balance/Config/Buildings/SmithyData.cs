/*
 * Keeps the gold for fusing an item up to a quality and the costs of crafting one, in two arrays
 * whose positions stand for qualities. OnInit fills both in the order of the JSON lists, and the
 * two getters turn a target quality into a position, so the order in the balance must match their
 * switches.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class SmithyData() : BuildingData("smithy")
{
    /// <summary>
    /// The fields are read while the object is built, so the JSON element is not kept afterwards.
    /// </summary>
    public sealed class CraftData(JsonElement json)
    {
        public readonly int m_Gold = json.GetInt("gold");
        public readonly int m_PuzzleAmount = json.GetInt("puzzle");
    }

    public string? RequiredMission { get; private set; }

    /// <summary>For Uncommon, Rare, Epic and Legendary.</summary>
    public int[] m_FusePrice { get; private set; } = [];

    /// <summary>For Rare, Epic, Legendary and the quality between Uncommon and Rare.</summary>
    public CraftData[] m_CraftData { get; private set; } = [];

    public int GetFusePrice(ItemQuality targetQuality) => targetQuality switch
    {
        ItemQuality.Uncommon => m_FusePrice.PriceAt(0),
        ItemQuality.Rare => m_FusePrice.PriceAt(1),
        ItemQuality.Epic => m_FusePrice.PriceAt(2),
        ItemQuality.Legendary => m_FusePrice.PriceAt(3),
        _ => 0
    };

    /// <summary>
    /// The positions differ from those in GetFusePrice: Rare is 0 here but 1 there, and
    /// VeryUncommon comes last, at 3. Other qualities, such as Uncommon, give null.
    /// </summary>
    public CraftData? GetCraftData(ItemQuality targetQuality) => targetQuality switch
    {
        ItemQuality.Rare => m_CraftData.Inside(0),
        ItemQuality.Epic => m_CraftData.Inside(1),
        ItemQuality.Legendary => m_CraftData.Inside(2),
        ItemQuality.VeryUncommon => m_CraftData.Inside(3),
        _ => null
    };

    protected override void OnInit(JsonElement json)
    {
        base.OnInit(json);
        RequiredMission = json.TextOrNone("required_mission");
        m_FusePrice = json.Prices("upgrade", "gold");
        m_CraftData = json.Objects("craft", static element => new CraftData(element));
    }
}
