namespace Tyrmoria.Game;

/// <summary>Moments of real fights; each looks the same in every run.</summary>
sealed class BattlePreview : Preview
{
    const ulong Seed = 7;

    protected override void Describe()
    {
        Add("melee", "1-1", "mission_10", 5.4f);
        Add("opening", "1-1", "mission_10", 1.2f);
        Add("first shots", "1-1", "start", 4.6f);
        Add("arrows", "15-1", "mission_10_again", 32);
        Add("split hill", "45-1", "strong", 7.4f);
        Add("furnace", "45-1", "strong", 52.2f);
        Add("marsh", "30-1", "middle", 10.5f);
        Add("titan", "15-1", "middle", 33.2f);
        Add("cheese", static () => TestBattle.OfCampaign("13-1", "mission_10_again", Seed), 14);
        Add("kettle", static () => TestBattle.OfCampaign("16-1", "mission_10_again", Seed), 14.8f);
        Add("kettle ahead", static () => TestBattle.OfCampaign("16-1", "mission_10_again", Seed), 11.4f);
        Add("kettle stopped", "16-1", "mission_10_again", 13.6f);
        Add("catapult", "22-1", "middle", 7.6f);
        Add("sawhorse", "18-1", "mission_10_again", 10);
        Add("crowd", static () => TestBattle.NineAgainstNine(Seed), 7);
        Add("victory", "1-1", "mission_10", 14.2f);
        base.Add("line-up", static () => { BattleStart.LoadBalance(); BattleStart.OpenLineUp(UnitRadius.Boss); }, 1.5f);
        base.Add("great bosses", static () => { BattleStart.LoadBalance(); BattleStart.OpenLineUp(UnitRadius.BigBoss); }, 1.5f);
    }

    void Add(string name, string mission, string army, float seconds) =>
        Add(name, () => TestBattle.OfCampaign(mission, army, Seed) with { IsAutoBattle = true }, seconds);

    void Add(string name, Func<TestBattle> battle, float seconds) => base.Add(name, () =>
    {
        BattleStart.LoadBalance();
        BattleStart.Open(battle());
    }, seconds);
}
