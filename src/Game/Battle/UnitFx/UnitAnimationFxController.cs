using System.Numerics;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The effects that belong to a unit: some are played with a clip, some all the time, and some while impacts are stacked on the unit.</summary>
class UnitAnimationFxController : Behaviour, IUnitFlippedListener, IUnitFlippedRemovedListener,
    IKilledListener, IResurrectingRemovedListener, ISummoningRemovedListener
{
    const string DefaultAnimationFxName = "default", Flips = "flipx", AnyUnitFx = "unit";

    /// <summary>The first of these names that an effect's name contains counts, so "idle1" comes before "idle".</summary>
    static readonly string[] UnitAnimations =
        [
            "cast_0", "cast_1", "cast_ultimate", "attack_melee1", "attack_melee", "victory",
            "death", "attack_range", "idle1", "idle", "summon", DefaultAnimationFxName
        ];

    static readonly string[] UnitFxNames = ["unit1", "unit2"];

    readonly Dictionary<string, EffectNode> m_RootFx = [];
    readonly Dictionary<string, ParticlesContainer> m_Particles = [];
    readonly List<Node> m_FlipTransforms = [];
    readonly List<EffectNode> m_All = [];
    readonly Dictionary<Node, Vector2> m_Places = [];
    List<UnitFx>? m_UnitFx;
    string? m_LastFx;

    protected UnitViewController? UnitView { get; private set; }

    public virtual void Initialize(UnitViewController unitView)
    {
        UnitView = unitView;
        Object.SetActive(true);
        foreach (BoneFollower follower in Followers()) follower.Bind(unitView.SkeletonAnimation);
        ReadTemplate();
        Settle(Object, unitView.VisualContainer);
        if (!unitView.Unit.isSummoning) Play(DefaultAnimationFxName);
        Flip(unitView.Unit.isFlipped);

        unitView.Unit.AddUnitFlippedListener(this);
        unitView.Unit.AddUnitFlippedRemovedListener(this);
        unitView.Unit.AddKilledListener(this);
        unitView.Unit.AddResurrectingRemovedListener(this);
        unitView.Unit.AddSummoningRemovedListener(this);
        unitView.SkeletonAnimation.Figure.Started += OnAnimationStart;
        unitView.OnAnimationTimeScaleChanged += OnAnimationTimeScaleChanged;
        BattleController.OnPaused += OnPaused;
    }

    public virtual void OnEntityDestroy(UnitViewController unitView)
    {
        unitView.Unit.RemoveUnitFlippedListener(this);
        unitView.Unit.RemoveUnitFlippedRemovedListener(this);
        unitView.Unit.RemoveKilledListener(this);
        unitView.Unit.RemoveResurrectingRemovedListener(this);
        unitView.Unit.RemoveSummoningRemovedListener(this);
        unitView.SkeletonAnimation.Figure.Started -= OnAnimationStart;
        unitView.OnAnimationTimeScaleChanged -= OnAnimationTimeScaleChanged;
        BattleController.OnPaused -= OnPaused;
    }

    List<BoneFollower> Followers()
    {
        List<BoneFollower> found = [];
        Object.GetAllInChildren(found, inactive: true);
        return found;
    }

    void ReadTemplate()
    {
        if (Object.Children is not [{ } effects, ..]) return;
        // By index, because an effect may add its part behind the unit to the same list.
        for (int i = 0; i < effects.Children.Count; i++)
        {
            if (effects.Children[i] is not Node effect) continue;
            string name = effect.Name.ToLowerInvariant();
            if (name.Contains(AnyUnitFx, StringComparison.Ordinal)) AddUnitFx(effect, name);
            else if (Array.Find(UnitAnimations, name.Contains) is { } animation) AddRootFx(effect, name, animation);
        }
    }

    /// <summary>Moves the effects beside the figure, so that a part of each can be drawn behind it.</summary>
    void Settle(SceneObject item, Node container)
    {
        for (int i = item.Children.Count - 1; i >= 0; i--)
        {
            if (i >= item.Children.Count) continue;
            if (item.Children[i] is not EffectNode effect)
            {
                Settle(item.Children[i], container);
                continue;
            }
            effect.SetParent(container);
            m_All.Add(effect);
        }
    }

    void AddUnitFx(Node effect, string name)
    {
        if (Array.Find(UnitFxNames, name.Contains) is not { } known) return;
        UnitFx fx = new(known);
        if (fx.Initialize(effect, m_FlipTransforms)) (m_UnitFx ??= []).Add(fx);
    }

    void AddRootFx(Node node, string name, string animation)
    {
        if (node is not EffectNode effect || !m_RootFx.TryAdd(animation, effect)) return;
        effect.SetActive(false);
        effect.Finished += static over => over.SetActive(false);
        ParticlesContainer particles = m_Particles[animation] = new ParticlesContainer();
        particles.Add(effect);
        AddParticles(effect, particles);
        if (name.Contains(Flips, StringComparison.Ordinal)) m_FlipTransforms.Add(effect);
        else AddFlippingBelow(effect);
    }

    static void AddParticles(SceneObject item, ParticlesContainer particles)
    {
        foreach (SceneObject child in item.Children)
        {
            if (child is EffectNode effect) particles.Add(effect);
            AddParticles(child, particles);
        }
    }

    void AddFlippingBelow(SceneObject item)
    {
        foreach (SceneObject child in item.Children)
        {
            if (child is Node node && child.Name.ToLowerInvariant().Contains(Flips, StringComparison.Ordinal)) m_FlipTransforms.Add(node);
            AddFlippingBelow(child);
        }
    }

    void Play(string name)
    {
        if (m_RootFx.GetValueOrDefault(name) is not { } effect) return;
        effect.SetActive(true);
        effect.Play();
    }

    /// <summary>Stops the effect: no new particles appear, but those that are visible don't vanish at once.</summary>
    void Stop(string name) => m_RootFx.GetValueOrDefault(name)?.Stop();

    void OnAnimationStart(ClipEntry entry)
    {
        if (m_LastFx is not null) Stop(m_LastFx);
        m_LastFx = null;
        // A clip that is played backwards has no effect: a unit gets up with the clip of its fall.
        if (entry.TimeScale < 0 || !m_RootFx.ContainsKey(entry.Name)) return;
        Play(m_LastFx = entry.Name);
    }

    void OnAnimationTimeScaleChanged(string name, float scale) => m_Particles.GetValueOrDefault(name)?.SetSimulationTimeScale(scale);

    public void OnFlipped(UnitEntity entity) => Flip(true);
    public void OnFlippedRemoved(UnitEntity entity) => Flip(false);

    void Flip(bool flipped)
    {
        foreach (Node node in m_FlipTransforms)
        {
            if (!m_Places.TryGetValue(node, out Vector2 place)) m_Places[node] = place = node.Position;
            int side = flipped ? -1 : 1;
            node.Position = place with { X = place.X * side };
            node.Scale = new Vector2(MathF.Abs(node.Scale.X) * side, node.Scale.Y);
        }
    }

    /// <summary>Mirrors this node whenever the unit turns around.</summary>
    protected void AddFlipping(Node? node)
    {
        if (node is not null) m_FlipTransforms.Add(node);
    }

    public virtual void OnKilled(UnitEntity entity) => Stop(DefaultAnimationFxName);

    public void OnResurrectingRemoved(UnitEntity entity) => PlayDefault(entity);
    public void OnSummoningRemoved(UnitEntity entity) => PlayDefault(entity);

    void PlayDefault(UnitEntity entity)
    {
        if (entity.IsAlive()) Play(DefaultAnimationFxName);
    }

    void OnPaused(bool paused)
    {
        foreach (EffectNode effect in m_All) effect.IsPaused = paused;
    }

    /// <summary>Call this when an impact begins on the unit or is stacked.</summary>
    public void PlayUnitFx(Contexts contexts, AbilityImpactEntity impact)
    {
        if (m_UnitFx is null || !impact.hasStacks || contexts.ability.GetEntityWithId(impact.ability.Id) is not { } ability) return;
        int most = impact.impactInfo.Data is IImpactOverTimeData data ? data.MaxStacks(ability.abilityInfo.Level) : 1;
        Find(impact)?.Play(impact.stacks.Amount, most);
    }

    public void StopUnitFx(AbilityImpactEntity impact) => Find(impact)?.Stop();

    UnitFx? Find(AbilityImpactEntity impact) => m_UnitFx?.Find(fx => fx.Name == impact.impactInfo.Data.m_UnitFx);
}
