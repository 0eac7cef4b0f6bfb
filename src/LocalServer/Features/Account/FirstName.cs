using System.Globalization;
using System.Text.Json;

namespace Tyrmoria.LocalServer;

/// <summary>What a newcomer is called until he calls himself something: a name that others can keep in mind, and nobody else has.</summary>
static class FirstName
{
    /// <summary>"Keeper Fern", "Keeper Fern 2" and so on; on a server that is fuller the number of his account tells him apart.</summary>
    const int MostOfOneName = 9;

    public static string For(PlayerState newcomer, string language, GameWorld world)
    {
        string keeper = world.Archives.Say("new_player_name", language);
        string Called(string name) => keeper.Replace("{0}", name, StringComparison.Ordinal);
        string[] names = world.Archives.Say("new_player_names", language).Split(", ");
        // What two languages both know stands at the same place in their lists. Each newcomer begins one further, or "Keeper Clover" would meet
        // "Torwacht Klee".
        for (int i = CountOthers(newcomer, world); i < names.Length * MostOfOneName; i++)
        {
            (int round, int which) = Math.DivRem(i, names.Length);
            string called = Called(round == 0 ? names[which] : $"{names[which]} {round + 1}");
            if (ShownNames.IsForPlayer(called) && !world.People.IsTaken(called, exceptBy: newcomer.Id)) return called;
        }
        return Called(newcomer.SupportId.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Real players. The first one doesn't wait until neighbours have moved in.</summary>
    static int CountOthers(PlayerState newcomer, GameWorld world)
    {
        const string Others = "select count(*) from players where id <> $1";
        return (long)world.Database.Scalar(Others, newcomer.Id)! == 0 ? 0
            : (int)(long)world.Database.Scalar($"{Others} and id not in (select value from json_each($2))",
                newcomer.Id, JsonSerializer.Serialize(world.Ledgers.World.Neighbours.Ids))!;
    }
}
