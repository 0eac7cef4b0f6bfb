using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A kind of item that heroes wear.</summary>
public sealed class EquipmentData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Icon { get; private set; }
    public string? Name { get; private set; }
    public string? Description { get; private set; }
    public EquipmentType Type { get; private set; }
    public int SellPrice { get; private set; }

    /// <summary>How much more experience each enhance level needs than the one before.</summary>
    public double EnhanceXpMultiplier { get; private set; }

    /// <summary>Experience that it gives when fed to another item, before its own.</summary>
    public int EnhanceFeedBaseXpAmount { get; private set; }

    public bool m_NoReroll { get; private set; }
    public ItemQuality Quality { get; private set; }
    public string[] m_EquipmentAttributesTemplates { get; private set; } = [];

    /// <summary>Added to the enhance level when items of different qualities are put in order.</summary>
    public int NormLevel => Quality switch
    {
        ItemQuality.Uncommon => 1,
        ItemQuality.VeryUncommon => 8,
        ItemQuality.Rare => 16,
        ItemQuality.Epic => 25,
        ItemQuality.BossT1 => 27,
        ItemQuality.BossT2 => 29,
        ItemQuality.Legendary => 31,
        _ => 0
    };

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Icon = json.TextOrNone("icon");
        Name = json.TextOrNone("name");
        Description = json.TextOrNone("description");
        Type = json.Name("type", EquipmentType.Unknown);
        SellPrice = json.GetInt("sell_price");
        EnhanceXpMultiplier = json.GetDouble("xp_progression");
        EnhanceFeedBaseXpAmount = json.GetInt("base_fuse_xp");
        m_NoReroll = json.GetBool("no_reroll");
        Quality = Helper.ParseItemQualityWithoutNone(json.GetInt("quality", -1));
        m_EquipmentAttributesTemplates = json.Texts("attributes");
        return true;
    }

    public string GetLongTypeText() => $"{Quality} {Type}";
    public string GetItemTypeString() => GetLongTypeText();
    public bool HasWeaponType() => Type == EquipmentType.Weapon;
    public bool CanReroll() => !m_NoReroll;
    public string? GetIconPath() => Icon;

    /// <summary>Items that a great boss has dropped can't be sold.</summary>
    public bool CanSell() => SellPrice > 0 && Quality is not (ItemQuality.BossT1 or ItemQuality.BossT2);

    public int GetTypeSortOrder() => Type switch
    {
        EquipmentType.Weapon => 6,
        EquipmentType.Amulet => 5,
        EquipmentType.Body => 4,
        EquipmentType.Head => 3,
        EquipmentType.Hands => 2,
        EquipmentType.Legs => 1,
        _ => 0
    };

    /// <summary>How many attributes a new item has.</summary>
    public int GetStartingAttributes() => Draws().Count();

    /// <summary>The lowest value that a new item can have of the attribute; 0 if it never has it.</summary>
    public float GetMinimumAttributeValue(AttributeType type) =>
        Draws().Where(draw => draw.Possible.Contains(type)).Select(draw => draw.Template.MinimumAttributes[type]).DefaultIfEmpty().Min();

    public float GetMaximumAttributeValue(AttributeType type) =>
        Draws().Where(draw => draw.Possible.Contains(type)).Select(draw => draw.Template.MaximumAttributes[type]).DefaultIfEmpty().Max();

    /// <summary>
    /// Each template gives a new item one attribute that it doesn't have yet. So an attribute that
    /// an earlier template always gives, like a sword's attack, never comes from a later one.
    /// </summary>
    IEnumerable<(EquipmentAttributeData Template, AttributeType[] Possible)> Draws()
    {
        HashSet<AttributeType> certain = [];
        foreach (EquipmentAttributeData template in Templates())
        {
            AttributeType[] possible = [.. template.GetAttributes().Except(certain)];
            if (possible.Length == 0) continue;
            if (possible.Length == 1) certain.Add(possible[0]);
            yield return (template, possible);
        }
    }

    public float GetAverageAttributeValue(AttributeType type)
    {
        float sum = 0;
        int count = 0;
        foreach (EquipmentAttributeData template in Templates())
        {
            float average = template.GetAverageAttributeValue(type);
            if (average == 0) continue;
            sum += average;
            count++;
        }
        return count == 0 ? 0 : sum / count;
    }

    IEnumerable<EquipmentAttributeData> Templates()
    {
        foreach (string id in m_EquipmentAttributesTemplates)
            if (EquipmentAttributesDataStorage.Instance.GetById(id) is { } template) yield return template;
    }
}

public sealed class EquipmentDataStorage() : BaseDataStorage<EquipmentData, EquipmentDataStorage>("equipments");
