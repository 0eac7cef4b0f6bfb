using System.Globalization;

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
        for (int number = 1; number <= MostOfOneName; number++)
            foreach (string name in names)
            {
                string called = Called(number == 1 ? name : $"{name} {number}");
                if (ShownNames.IsForPlayer(called) && !world.People.IsTaken(called, exceptBy: newcomer.Id)) return called;
            }
        return Called(newcomer.SupportId.ToString(CultureInfo.InvariantCulture));
    }
}
