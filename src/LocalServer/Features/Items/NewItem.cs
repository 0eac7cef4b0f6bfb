namespace Tyrmoria.LocalServer;

/// <summary>Draws a new item: one attribute from each of its templates.</summary>
static class NewItem
{
    public static ItemState Make(EquipmentData data, Random dice)
    {
        List<ItemAttribute> attributes = [];
        foreach (string id in data.m_EquipmentAttributesTemplates)
            if (EquipmentAttributesDataStorage.Instance.GetById(id) is { } template && Draw(template, attributes, dice) is { } attribute)
                attributes.Add(attribute);
        return new ItemState { Id = Chance.NewId(), EquipmentId = data.Id, SetId = Workshop(data, dice), Attributes = attributes };
    }

    /// <summary>The set of a new item. Only items from rare ones on belong to a set.</summary>
    static string? Workshop(EquipmentData data, Random dice) =>
        data.Quality >= ItemQuality.Rare && EquipmentSetsDataStorage.Instance.GetData() is { Count: > 0 } sets ? sets[dice.Next(sets.Count)].Id : null;

    /// <summary>Draws one of the template's attributes that the item doesn't have yet; null when there is none.</summary>
    static ItemAttribute? Draw(EquipmentAttributeData template, List<ItemAttribute> taken, Random dice)
    {
        AttributeType[] possible = [.. template.GetAttributes().Where(type => !taken.Exists(one => one.Kind == AttributeNames.Of(type)))];
        if (possible.Length == 0) return null;
        AttributeType type = possible[dice.Next(possible.Length)];
        float least = template.MinimumAttributes[type], most = template.MaximumAttributes[type];
        return new ItemAttribute(template.Id, AttributeNames.Of(type), least + (most - least) * dice.NextSingle(), 0);
    }
}
