namespace Tyrmoria.Battle;

/// <summary>For battles without a window: everything is loaded at once, and units have a view that shows nothing.</summary>
public class EmptyViewService : IViewService
{
    public void SetupEnvironment(BattleBackgroundType backgroundType) { }
    public virtual IView? LoadAsset(string asset, IViewableEntity entity) => null;
    public void PreloadUnit(SpawnEntity spawn, UnitData unitData) => spawn.isPreloaded = true;
    public void PreloadUnit(UnitData unitData, Action callbackCompletion) => callbackCompletion();
    public virtual void PreloadUnits(IReadOnlyCollection<string> assets, Action callbackCompletion) => callbackCompletion();
    public void UnloadAssets() { }
    public virtual IView? LoadUnit(UnitEntity unit) => EmptyView.Instance;
    public void UnloadUnit(UnitEntity unit) { }
    public bool IsUnitPreloaded(UnitData unitData) => true;
    public virtual IView? LoadText(FxEntity fx) => null;
    public void StopCameraShake() { }
    public bool IsStageFadeSplashActive() => false;
    public void InvalidateUnits() { }

    sealed class EmptyView : IView
    {
        public static readonly EmptyView Instance = new();
        public Vector3D Position { set { } }
        public float Scale { set { } }
        public void Initialize(Contexts contexts, Entity entity) { }
        public void OnEntityDestroy() { }
    }
}
