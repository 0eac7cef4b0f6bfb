using System.Numerics;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The name of an ultimate over the hero who does it, so that the player sees whom a button has called.</summary>
static class UltimateName
{
    const float OverHead = 56, Rise = 14, Appears = 0.2f, Stays = 0.9f, Fades = 0.3f;

    /// <param name="head">on the picture</param>
    public static void Show(Contexts contexts, UnitEntity unit, Vector2 head, Node texts)
    {
        if (!unit.isSidePlayer || UltimateButtons.FindUltimate(contexts, unit) is not { abilityInfo.Data.Name: { } name }) return;
        Label label = new("ultimate", texts) { Markup = false, TextAlign = Align.Centre, Style = "ultimate", Text = Localization.Get(name), Scale = new Vector2(1.5f) };
        float half = label.Measure().X / 2;
        label.Position = new Vector2(Math.Clamp(head.X, half, Measures.ScreenWidth - half), head.Y - OverHead);
        new Sequence()
            .Append(label.ScaleTo(1, Appears).WithEase(Ease.OutBack))
            .Join(label.MoveTo(label.Position - new Vector2(0, Rise), Appears + Stays + Fades))
            .Insert(Appears + Stays, label.FadeTo(0, Fades))
            .OwnedBy(label)
            .OnEnd(label.Destroy);
    }
}
