namespace Tyrmoria.Game;

/// <summary>The effects of a giant: the ground smokes where it strikes.</summary>
sealed class UnitAnimationFxSmokeController : UnitAnimationFxController
{
    public EffectNode? DeathSmoke { get; init; }
    public EffectNode? FrontSmoke { get; init; }
    public EffectNode? RearSmoke { get; init; }
    public EffectNode? CloseSmoke { get; init; }

    public override void Initialize(UnitViewController unitView)
    {
        foreach (EffectNode? smoke in (ReadOnlySpan<EffectNode?>)[DeathSmoke, FrontSmoke, RearSmoke, CloseSmoke]) AddFlipping(smoke);
        base.Initialize(unitView);
        unitView.SkeletonAnimation.Figure.EventReached += OnEvent;
    }

    void OnEvent(ClipEntry entry, ClipEvent moment)
    {
        EffectNode? smoke = moment.Name switch
        {
            "death" => DeathSmoke,
            "rear_clap" => RearSmoke,
            "front_clap" => FrontSmoke,
            "close_clap" => CloseSmoke,
            _ => null,
        };
        smoke?.SetActive(true);
        smoke?.Play();
    }

    public override void OnEntityDestroy(UnitViewController unitView)
    {
        unitView.SkeletonAnimation.Figure.EventReached -= OnEvent;
        base.OnEntityDestroy(unitView);
    }
}
