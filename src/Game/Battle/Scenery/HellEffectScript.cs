namespace Tyrmoria.Game;

/// <summary>Lets an effect shake the camera.</summary>
sealed class HellEffectScript(CameraShake camera) : Behaviour
{
    const float FadeOut = 0.3f;

    public void Shake() => camera.Shake("LargeExplosion");
    public void EnableConstantShake() => camera.StartConstant("EarthquakeSoft");
    public void DisableConstantShake() => camera.StopConstant(FadeOut);
}
