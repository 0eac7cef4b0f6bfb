using System.Text.Json.Nodes;

namespace Tyrmoria.Battle.Tests;

public sealed class EffectTests
{
    /// <summary>Seconds from the use of an ability to its damage.</summary>
    [Theory]
    [InlineData(null, null, 0)]
    [InlineData("meteor", null, 0.5f)]
    [InlineData("lightning", null, 0.5f)] // hits in the frame in which it ends
    [InlineData("comet", null, 0.5f)]     // is over before its hit
    [InlineData("nothing", null, 0)]
    [InlineData(null, "arrow", 0.4f)]     // four steps, ten a second
    [InlineData(null, "nothing", 0)]
    public void An_ability_takes_hold_when_its_effect_or_projectile_hits(string? effect, string? projectile, float seconds)
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(), ogre = arena.Enemy();
        AbilityEntity ability = arena.Give(witch, "every 60s → foe: Damage 1", json =>
        {
            json["vfx"] = effect;
            json["projectile_id"] = projectile;
            json["animation"] = 0;
        });
        string pools = arena.PoolsInUse();
        float time = 0;
        for (; ogre.health.Value == 1000 && time < 3; time += Arena.FrameSeconds) arena.Frame();
        // Cast, flight and hit each hand over to the next frame.
        Assert.InRange(time, seconds, seconds + 4 * Arena.FrameSeconds);
        arena.Run(2);
        Assert.Equal(910, ogre.health.Value);
        Assert.False(ability.hasAbilityState);
        Assert.Equal((0, 0, pools), (arena.Contexts.fx.Count, arena.Contexts.projectile.Count, arena.PoolsInUse()));
    }

    [Fact]
    public void A_cast_without_a_moment_of_its_hit_hits_at_its_end()
    {
        using Arena arena = new();
        UnitEntity witch = arena.Player(), ogre = arena.Enemy();
        arena.Give(witch, "every 60s → foe: Damage 1", json => json["animation"] = 2);
        arena.Run(0.75f);
        Assert.Equal(1000, ogre.health.Value);
        arena.Run(0.5f);
        Assert.Equal(910, ogre.health.Value);
    }

    [Fact]
    public void A_unit_shows_the_same_flash_five_times_at_most()
    {
        using Arena arena = new();
        UnitEntity ogre = arena.Enemy();
        arena.Player();
        for (int i = 0; i < 8; i++) FxLogic.PlaySimpleFx(arena.Contexts, ogre, "flash");
        arena.Frame();
        Assert.Equal(5, ogre.fxList.Value.Count);
        arena.Run(1);
        Assert.Equal((false, 0), (ogre.hasFxList, arena.Contexts.fx.Count));
    }

    [Fact]
    public void Impacts_that_share_an_effect_let_it_fade_when_the_last_one_ends()
    {
        using Arena arena = new();
        UnitEntity bard = arena.Player();
        arena.Enemy();
        static void Glow(JsonObject json)
        {
            foreach (JsonNode? impact in json["effects"]![0]!["impacts"]!.AsArray()) impact!["object_vfx"] = "glow";
        }
        arena.Apply(arena.Give(bard, "taken 99 → self: Block 1s + Drain 40% 1s", Glow));
        arena.Apply(arena.Give(bard, "taken 99 → self: Dodge 2s", Glow));
        FxEntity glow = Assert.Single(arena.Contexts.fx.GetEntities([]));
        Assert.Equal(3, glow.references.Count);
        arena.Run(1.5f);
        Assert.Equal((1, false), (glow.references.Count, glow.isStopped));
        arena.Run(0.75f);
        Assert.True(glow.isStopped);
        arena.Run(0.75f);
        Assert.Equal(0, arena.Contexts.fx.Count);
    }
}
