using System.Globalization;
using System.Text.Json;

namespace Tyrmoria.LocalServer;

/// <summary>The name of a new player until another one is chosen: it is easy to remember, and no other player has it.</summary>
static class FirstName
{
    /// <summary>
    /// So often a name is used: "Keeper Fern", "Keeper Fern 2" and so on. When all of them are taken, the number of the account replaces the name.
    /// </summary>
    const int MostOfOneName = 9;

    public static string For(PlayerState newcomer, string language, GameWorld world)
    {
        string keeper = world.Archives.Say("new_player_name", language);
        string Called(string name) => keeper.Replace("{0}", name, StringComparison.Ordinal);
        string[] names = world.Archives.Say("new_player_names", language).Split(", ");
        // A name that exists in two languages is at the same place in both lists. Each new player begins one place further: otherwise "Keeper Clover" would
        // meet "Torwacht Klee".
        for (int i = CountOthers(newcomer, world); i < names.Length * MostOfOneName; i++)
        {
            (int round, int which) = Math.DivRem(i, names.Length);
            string called = Called(round == 0 ? names[which] : $"{names[which]} {round + 1}");
            if (ShownNames.IsForPlayer(called) && !world.People.IsTaken(called, exceptBy: newcomer.Id)) return called;
        }
        return Called(newcomer.SupportId.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>The number of other real players. The neighbours aren't read for the first player, who would have to wait until they are created.</summary>
    static int CountOthers(PlayerState newcomer, GameWorld world)
    {
        const string Others = "select count(*) from players where id <> $1";
        return (long)world.Database.Scalar(Others, newcomer.Id)! == 0 ? 0
            : (int)(long)world.Database.Scalar($"{Others} and id not in (select value from json_each($2))",
                newcomer.Id, JsonSerializer.Serialize(world.Ledgers.World.Neighbours.Ids))!;
    }
}
