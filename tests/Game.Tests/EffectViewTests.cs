using System.Numerics;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>What is seen of effects in a running fight.</summary>
public sealed class EffectViewTests : BattleTest
{
    readonly UnitEntity m_Unit;

    public EffectViewTests()
    {
        BattleStart.Open(TestBattle.OfCampaign("1-1", "start", 7));
        Reach(BattleState.StageInProgress);
        // He has no effects of his own for what is tried here.
        m_Unit = Battle.meta.groups.value.PlayerUnits.GetEntities([]).First(static unit => unit.unitInfo.Data.TemplateName == "wil");
    }

    UnitViewController View => (UnitViewController)m_Unit.view.Value;

    [Fact]
    public void A_lasting_figure_comes_stays_goes_and_stands_still_in_a_pause()
    {
        FxEntity fx = Battle.fx.CreateFxOnUnit("silence", m_Unit, false)!;
        fx.AddReferences(1);
        Host.Run(0.1);
        Figure figure = ((FxSkeletonController)fx.view.Value).SkeletonAnimation!.Figure;
        Assert.Equal("fx_start", figure.Current!.Name);
        Host.Run(1);
        Assert.Equal(("fx_idle", true), (figure.Current!.Name, figure.Current.Loop));

        Battle.gameState.isPause = true;
        Host.Run(0.1);
        float time = figure.Current.Time;
        Host.Run(0.3);
        Assert.Equal(time, figure.Current.Time);
        Battle.gameState.isPause = false;

        fx.isStopped = true;
        Host.Run(0.1);
        Assert.Equal("fx_end", figure.Current.Name);
    }

    /// <summary>Names say when an effect is shown: the longer one counts where one holds another, and of two equal ones the first.</summary>
    [Fact]
    public void Effects_of_a_unit_follow_its_clips()
    {
        Node root = new("template", View.VisualContainer);
        UnitAnimationFxController effects = UnitFxTemplates.Create(JsonNode.Parse("""
            { "Attack_Melee1": "fire_hit", "Attack_Melee": "frost_hit", "second attack_melee": "leaf_hit",
              "Cast_0_FlipX": "fire_cast", "dance": "storm_hit", "default": "rage" }
            """)!.AsObject(), root);
        effects.Initialize(View);
        string Shown() => string.Join(' ', View.VisualContainer.Children.OfType<EffectNode>()
            .Where(static effect => effect is { ActiveSelf: true, IsEmitting: true } && effect.Get<EntityView>() is null)
            .Select(static effect => effect.Name).Except(["default"]));

        foreach ((string clip, string shown) in (ReadOnlySpan<(string, string)>)[("attack_melee", "Attack_Melee"),
            ("attack_melee1", "Attack_Melee1"), ("cast_0", "Cast_0_FlipX"), ("walking", "")])
        {
            View.PlayAnimation(clip);
            Assert.Equal(shown, Shown());
        }
        View.PlayAnimation("attack_melee");
        View.PlayAnimation(UnitAnimationName.Resurrect);
        Assert.Equal("", Shown());

        Node cast = View.VisualContainer.Children.OfType<EffectNode>().First(static effect => effect.Name == "Cast_0_FlipX");
        effects.OnFlipped(m_Unit);
        Assert.Equal(-1, cast.Scale.X);
        effects.OnFlippedRemoved(m_Unit);
        Assert.Equal(1, cast.Scale.X);

        EffectNode always = View.VisualContainer.Children.OfType<EffectNode>().Last(static effect => effect.Name == "default");
        Assert.True(always.IsEmitting);
        effects.OnKilled(m_Unit);
        Assert.False(always.IsEmitting);
        effects.OnResurrectingRemoved(m_Unit);
        Assert.True(always.IsEmitting);
        effects.OnEntityDestroy(View);
    }

    [Fact]
    public void The_more_stacks_and_wounds_the_stronger_the_effect()
    {
        Assert.Equal([0, 1, 1, 2, 2], Enumerable.Range(1, 5).Select(static stacks => UnitFx.StageOf(stacks, 5, 3)));
        Assert.Equal([-1, 0, 2, 5], new[] { 1, 0.85f, 0.5f, 0.1f }.Select(WoundSteps.IndexOf));
    }

    /// <summary>Its clips tell when the ground smokes; the clouds are its own.</summary>
    [Fact]
    public void The_ground_smokes_under_a_titan()
    {
        string id = UnitsDataStorage.Instance.Records.First(static unit => unit.TemplateName == "e_titan").Id;
        BattleStart.Open(TestBattle.OfCampaign("1-1", "start", 7) with { Army = HeroSquad.Army([id], 20, 5) });
        Reach(BattleState.StageInProgress);
        UnitViewController titan = (UnitViewController)Battle.meta.groups.value.PlayerUnits.GetEntities([]).Single().view.Value;
        EffectNode[] clouds =
            [.. titan.VisualContainer.Children.OfType<EffectNode>().Where(static effect => effect.Name is "close" or "front" or "rear" or "death")];
        foreach ((string clip, string shown) in (ReadOnlySpan<(string, string)>)[("cast_0", "close"),
            ("cast_ultimate", "close front rear"), ("death", "close death front rear")])
        {
            titan.SkeletonAnimation.Figure.Play(clip);
            titan.SkeletonAnimation.Figure.Advance(2);
            Assert.Equal(shown, string.Join(' ', clouds.Where(static cloud => cloud.ActiveInTree).Select(static cloud => cloud.Name).Order()));
        }
    }

    /// <summary>A cone opens before its caster; blades around himself would fall where nobody is hurt.</summary>
    [Fact]
    public void What_is_struck_ahead_is_seen_ahead()
    {
        string id = UnitsDataStorage.Instance.Records.First(static unit => unit.TemplateName == "helga").Id;
        BattleStart.Open(TestBattle.OfCampaign("6-1", "start", 7) with { Army = HeroSquad.Army([id], 30, 5), IsAutoBattle = true });
        Reach(BattleState.StageInProgress);
        UnitViewController helga = (UnitViewController)Battle.meta.groups.value.PlayerUnits.GetEntities([]).Single().view.Value;
        Node field = (Node)helga.Object.Parent!;
        EffectNode? Blades() => field.Children.OfType<EffectNode>().FirstOrDefault(static effect => effect.Name == "steel_ground");
        Assert.True(Host.RunUntil(() => Blades() is not null, 60), "The ultimate was never cast");
        Assert.InRange((Blades()!.Position.X - helga.Feet.X) * (helga.Unit.isFlipped ? -1 : 1), Field.Unit, 4 * Field.Unit);
    }

    [Fact]
    public void A_ray_crosses_the_field_and_is_gone()
    {
        string id = UnitsDataStorage.Instance.Records.First(static unit => unit.TemplateName == "ray").Id;
        BattleStart.Open(TestBattle.OfCampaign("6-1", "start", 7) with { Army = HeroSquad.Army([id], 30, 5), IsAutoBattle = true });
        Reach(BattleState.StageInProgress);
        Node field = (Node)((UnitViewController)Battle.meta.groups.value.PlayerUnits.GetEntities([]).Single().view.Value).Object.Parent!;
        Assert.True(Host.RunUntil(() => field.Children.OfType<Line>().Any(), 60), "The ultimate was never cast");
        Host.Run(0.2);
        Assert.All(field.Children.OfType<Line>(), static line => Assert.True(Vector2.Distance(line.Points[0], line.Points[1]) > Measures.ScreenWidth / 2));
        Host.Run(1.5);
        Assert.DoesNotContain(field.Children, static child => child is Line or ParticleSystem);
    }
}
