using Tyrmoria.Balance;

namespace Tyrmoria.LocalServer;

/// <summary>Makes the account that everybody begins with.</summary>
static class NewPlayer
{
    public static PlayerState Make(int supportId, DateTime now)
    {
        NewPlayerData start = NewPlayerData.Read();
        PlayerState player = new()
        {
            Id = Guid.NewGuid().ToString(),
            SupportId = supportId,
            CreatedAt = now,
            Name = $"Keeper {supportId}",
            Gold = start.Gold,
            Crystals = start.Crystals,
            HeroSlots = start.HeroSlots,
        };
        foreach ((string material, int amount) in start.Materials) player.Materials[material] = amount;
        foreach (NewPlayerHero hero in start.Heroes)
        {
            HeroState owned = new() { Id = Guid.NewGuid().ToString(), UnitId = hero.Unit, Level = hero.Level, Rank = hero.Rank };
            player.Heroes.Add(owned.Id, owned);
            player.EverOwned.Add(hero.Unit);
            player.Armies[0].Add(new SquadState(owned.Id, hero.Place));
            player.Armies[1].Add(new SquadState(owned.Id, hero.Place));
        }
        player.AvatarId = start.Heroes[0].Unit;
        player.Avatars.UnionWith(player.EverOwned);
        return player;
    }
}
