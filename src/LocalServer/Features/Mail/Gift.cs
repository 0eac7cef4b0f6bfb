using System.Text.Json;

namespace Tyrmoria.LocalServer;

/// <summary>The gift in a letter until it is claimed. It is drawn when the letter is written, because the letter shows it.</summary>
public sealed class Gift
{
    public int Gold { get; set; }
    public int Crystals { get; set; }
    public string? LootboxId { get; set; }
    public Dictionary<string, int> Materials { get; init; } = [];
    public List<string> Equipment { get; init; } = [];
    public List<string> Avatars { get; init; } = [];
    public string? TitleId { get; set; }

    internal IEnumerable<string> Titles => TitleId is null ? [] : [TitleId];

    public static Gift Nothing => new();

    /// <summary>
    /// Reads a gift as <c>content/server</c> writes it: "gold x500", "iron_dust x5", "item Rare", "wooden_chest", "avatar_owl", "title_tower".
    /// </summary>
    public static Gift Of(IEnumerable<string> words, Random dice)
    {
        Gift gift = new();
        foreach (string word in words) gift.Add(word, dice);
        return gift;
    }

    public void Add(string words, Random dice)
    {
        if (PlayerAvatarsDataStorage.Instance.GetById(words) is { } avatar) Avatars.Add(avatar.Id);
        else if (TitlesDataStorage.Instance.GetById(words) is { } title) TitleId = title.Id;
        else if (LootboxesDataStorage.Instance.GetById(words) is { } chest) LootboxId = chest.Id;
        else
        {
            (string? itemId, LootItemMaterialData? stack) = LootRoll.Pick(RewardWords.Loot(words), dice);
            if (itemId is not null) Equipment.Add(itemId);
            if (stack is { m_MaterialId: { } material }) Add(material, stack.m_Quantity);
        }
    }

    public void Add(string materialId, int amount)
    {
        switch (MaterialsDataStorage.Instance.GetById(materialId)?.Receipt)
        {
            case null: throw new InvalidDataException($"There is no material '{materialId}'.");
            case Receipt.Gold: Gold += amount; break;
            case Receipt.Crystals: Crystals += amount; break;
            default: Materials[materialId] = Materials.GetValueOrDefault(materialId) + amount; break;
        }
    }

    public bool IsEmpty() => Gold == 0 && Crystals == 0 && LootboxId is null && Materials.Count == 0 && Equipment.Count == 0 && Avatars.Count == 0
        && TitleId is null;

    /// <summary>Adds everything to the reward except the chest, the avatars and the title.</summary>
    public void AddThingsTo(Reward reward, Random dice)
    {
        reward.Gold += Gold;
        reward.Crystals += Crystals;
        // Materials and items that are no longer in the balance are left out; the rest of the gift is given.
        foreach ((string id, int amount) in Materials)
            if (MaterialsDataStorage.Instance.GetById(id) is { } material) reward.Add(material, amount);
        foreach (string id in Equipment)
            if (EquipmentDataStorage.Instance.GetById(id) is { } item) reward.Add(NewItem.Make(item, dice));
    }

    public void OpenChestInto(Reward reward, Random dice)
    {
        if (LootboxesDataStorage.Instance.GetById(LootboxId) is { } chest) LootRoll.Open(chest, reward, dice);
    }

    internal string Write() => JsonSerializer.Serialize(this);
    internal static Gift Read(string text) => JsonSerializer.Deserialize<Gift>(text)!;
}
