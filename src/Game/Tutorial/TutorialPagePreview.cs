using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The hand at places with much or little room, and during a drag.</summary>
sealed class TutorialPagePreview : Preview
{
    const ulong Seed = 7;

    protected override void Describe()
    {
        Add("portrait", static () => TutorialPage.Instance.ShowHand(static () =>
            BattleLessons.Find(Cast.Wil) is { id.Value: var wil } && TutorialTargets.Find($"battle.ultimate:{wil}") is { } button
                ? TutorialTargets.AreaOf(button) : null),
            5.6f);
        base.Add("castle", static () =>
        {
            ScriptedLine.Use(("NOTIFICATIONS.DELETE", static _ => []));
            SamplePlayer.Enter(static profile => profile["base"]!["mage_tower"] = false);
            CastleScene.Create();
            TutorialPage.Instance.ShowHand(static () => TutorialTargets.Find("castle.building:mage_tower") is { } tower ? TutorialTargets.AreaOf(tower) : null);
        }, 3.1f);
        Add("corner", static () => TutorialPage.Instance.ShowHand(static () => SKRect.Create(1196, 20, 58, 58)), 4.35f);
        Add("drag",
            static () => TutorialPage.Instance.DragHand(static () => SKRect.Create(230, 300, 130, 80), static () => SKRect.Create(500, 440, 130, 80)), 4.8f);
    }

    void Add(string name, Action point, float seconds) => base.Add(name, () =>
    {
        BattleStart.LoadBalance();
        BattleStart.Open(TestBattle.OfCampaign("1-1", "start", Seed));
        point();
    }, seconds);
}
