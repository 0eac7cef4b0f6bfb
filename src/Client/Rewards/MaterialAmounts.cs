namespace Tyrmoria.Client;

/// <summary>Reads lists of materials that are only shown, not booked.</summary>
public static class MaterialAmounts
{
    /// <summary>Materials that the balance doesn't know are left out.</summary>
    public static List<(MaterialData Material, int Amount)> Read(JsonObject reply, string key)
    {
        List<(MaterialData, int)> materials = [];
        if (reply.ContainsKey(key))
            reply.ReadEach(key, told =>
            {
                if (MaterialsDataStorage.Instance.GetById(told.Get<string>("id")) is { } material && told.GetInt("amount", 0) is > 0 and var amount)
                    materials.Add((material, amount));
            });
        return materials;
    }
}
