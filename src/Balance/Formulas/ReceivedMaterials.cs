namespace Tyrmoria.Balance;

/// <summary>Where a received material goes.</summary>
public enum Receipt { Stack, Gold, Crystals, Experience, Nowhere }

/// <summary>Decides what a material becomes when the player gets it. Client and server both use this.</summary>
public static class ReceivedMaterials
{
    extension(MaterialData material)
    {
        /// <summary>Materials that go nowhere here are counted elsewhere: by the guild, by an event, or as the hero that a card brings.</summary>
        public Receipt Receipt => material.MaterialType switch
        {
            MaterialType.Gold => Receipt.Gold,
            MaterialType.Crystals => Receipt.Crystals,
            MaterialType.Experience => Receipt.Experience,
            MaterialType.GuildKey or MaterialType.GuildLevelCoin or MaterialType.EnergyRefreshTicket or MaterialType.EnergyConsumeTicket
                or MaterialType.EventFieldOfDreamsHammer or MaterialType.Unit => Receipt.Nowhere,
            _ => Receipt.Stack,
        };
    }
}
