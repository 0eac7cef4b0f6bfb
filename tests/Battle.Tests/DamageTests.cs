namespace Tyrmoria.Battle.Tests;

public sealed class DamageTests
{
    readonly Arena m_Arena = new();
    readonly UnitEntity m_Knight, m_Ogre;

    public DamageTests()
    {
        m_Knight = m_Arena.Player();
        m_Ogre = m_Arena.Enemy();
        m_Ogre.ReplaceMaxHealth(10000);
        m_Ogre.ReplaceHealth(10000);
        m_Arena.Frame();
    }

    /// <summary>How much health the ogre loses.</summary>
    float Hit(float damage, bool isCritical = false, DamageSource source = DamageSource.Attack, UnitEntity? target = null,
        UnitEntity? from = null)
    {
        float before = m_Ogre.health.Value;
        GameEntity request = m_Arena.Contexts.game.CreateEntity();
        request.AddDamage(damage, isCritical, source);
        request.AddSourceUnit((from ?? m_Knight).id.Value);
        request.AddTargetUnit((target ?? m_Ogre).id.Value);
        m_Arena.Frame();
        return before - m_Ogre.health.Value;
    }

    /// <summary>An impact on the ogre as if an ability had left it there.</summary>
    void Protect(string impact)
    {
        m_Arena.Give(m_Ogre, $"every 100s → self: {impact}");
        m_Arena.Run(1);
    }

    [Theory]
    [InlineData(0, 900), InlineData(4000, 500), InlineData(8000, 100), InlineData(10000, 100), InlineData(-2000, 1100)]
    public void Defence_takes_a_hundredth_for_each_hundred(float defence, float lost)
    {
        m_Ogre.ReplaceDef(defence);
        Assert.Equal(lost, Hit(1000), 0.01f);
    }

    [Theory]
    [InlineData("Block 50s", DamageSource.Attack, 450), InlineData("Dodge 50s", DamageSource.Attack, 0), InlineData("Dodge 50s", DamageSource.Ability, 900)]
    public void Some_impacts_keep_damage_off(string impact, DamageSource source, float lost)
    {
        Protect(impact);
        Assert.Equal(lost, Hit(1000, source: source), 0.01f);
    }

    [Fact]
    public void A_guard_takes_his_share_of_others_and_each_blow_on_himself_once()
    {
        UnitEntity friend = m_Arena.Enemy();
        m_Arena.Give(m_Ogre, "every 100s → all allies: Guard 50% 50s");
        m_Arena.Run(1);
        Assert.Equal(450, Hit(1000, target: friend), 0.01f);
        int mana = m_Ogre.mana.Value;
        Assert.Equal(900, Hit(1000), 0.01f);
        Assert.Equal(mana + 100, m_Ogre.mana.Value);
    }

    /// <summary>Who sends ancestors home strikes them down, and had struck down whoever guarded them.</summary>
    [Fact]
    public void A_guard_takes_nothing_that_friends_do_to_each_other()
    {
        UnitEntity friend = m_Arena.Enemy(), healer = m_Arena.Enemy();
        m_Arena.Give(m_Ogre, "every 100s → all allies: Guard 50% 50s");
        m_Arena.Run(1);
        Assert.Equal(0, Hit(1000, target: friend, from: healer));
    }

    [Fact]
    public void A_shield_goes_before_health()
    {
        AbilityImpactEntity impact = m_Arena.Contexts.abilityImpact.CreateEntity();
        m_Ogre.AddShield(300, impact.id.Value);
        Assert.Equal(0, Hit(200 / 0.9f));
        Assert.Equal(100, m_Ogre.shield.Hp, 0.01f);
        Assert.Equal(100, m_Ogre.mana.Value);

        Assert.Equal(200, Hit(300 / 0.9f), 0.01f);
        Assert.False(m_Ogre.hasShield);
        Assert.False(impact.Exists);
        Assert.Equal(200, m_Ogre.mana.Value);
    }

    [Fact]
    public void Both_sides_gain_mana_and_a_kill_gives_more()
    {
        Hit(100);
        Assert.Equal((150, 100), (m_Knight.mana.Value, m_Ogre.mana.Value));
        Hit(100, isCritical: true);
        Assert.Equal((300, 350), (m_Knight.mana.Value, m_Ogre.mana.Value));

        m_Knight.ReplaceMana(990);
        Hit(100);
        Assert.Equal(1000, m_Knight.mana.Value);

        m_Knight.ReplaceMana(0);
        Hit(100000);
        Assert.Equal((300, 0), (m_Knight.mana.Value, m_Ogre.mana.Value));
        Assert.True(m_Ogre.isKilled);
    }

    [Theory]
    [InlineData(UnitRace.Human, UnitRace.Dwarf, 130), InlineData(UnitRace.Human, UnitRace.Elf, 70), InlineData(UnitRace.Elf, UnitRace.Human, 130)]
    [InlineData(UnitRace.Dwarf, UnitRace.Elf, 130), InlineData(UnitRace.Vortan, UnitRace.Order, 130), InlineData(UnitRace.Order, UnitRace.Vortan, 130)]
    [InlineData(UnitRace.Human, UnitRace.Order, 100), InlineData(UnitRace.Unknown, UnitRace.Elf, 100)]
    public void Races_have_their_favourite_enemies(UnitRace from, UnitRace to, float damage) =>
        Assert.Equal(damage, RaceDamageLogic.ApplyBonus(from, to, 100), 0.01f);

    [Fact]
    public void The_dead_fall_lie_and_stay()
    {
        Hit(100000);
        Assert.Equal(UnitAnimationName.Death, m_Ogre.animation.Name);
        Assert.False(m_Ogre.isCorpse);
        m_Arena.Run(1.1f);
        Assert.True(m_Ogre.isCorpse);
        Assert.True(m_Ogre.Exists);
    }
}
