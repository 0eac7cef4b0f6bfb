using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>Moments of real fights; each is the same in every run.</summary>
sealed class BattlePreview : Preview
{
    const ulong Seed = 7;

    protected override void Describe()
    {
        for (int i = 0; i < 12; i++) Add($"t{i}", "1-1", "mission_10", 3f + i * 0.1f);
    }

    void Add(string name, string mission, string army, float seconds) => Add(name, () =>
    {
        BattleStart.LoadBalance();
        BattleStart.Open(TestBattle.OfCampaign(mission, army, Seed));
    }, seconds);

    void AddFull(string name, float seconds) => Add(name, () =>
    {
        BattleStart.LoadBalance();
        BattleStart.Open(TestBattle.NineAgainstNine(Seed));
    }, seconds);
}
