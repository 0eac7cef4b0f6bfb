namespace Tyrmoria.Game;

/// <summary>Moments of real fights; each is the same in every run.</summary>
sealed class BattlePreview : Preview
{
    const ulong Seed = 7;

    protected override void Describe()
    {
        Add("melee", "1-1", "mission_10", 6);
        Add("opening", "1-1", "mission_10", 2.4f);
    }

    void Add(string name, string mission, string army, float seconds) => Add(name, () =>
    {
        BattleStart.LoadBalance();
        BattleStart.Open(TestBattle.OfCampaign(mission, army, Seed));
    }, seconds);
}
