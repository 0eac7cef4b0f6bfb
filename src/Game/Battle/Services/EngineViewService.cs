using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Shows a battle in the scene's view controller.</summary>
sealed class EngineViewService(Contexts contexts, BattleViewController viewController) : IViewService
{
    const float ShakeFadeOut = 0.3f;

    public BattleViewController ViewController => viewController;
    public AssetsManager AssetsManager { get; } = new(contexts);

    public void SetupEnvironment(BattleBackgroundType backgroundType) => viewController.BattleEnvironment.Setup(backgroundType);

    public IView? LoadAsset(string asset, IViewableEntity entity)
    {
        if (ViewTemplates.Create(asset, entity, viewController) is not { } view) return null;
        view.Initialize(contexts, (Tyrmoria.Entities.Entity)entity);
        return view;
    }

    public void PreloadUnit(SpawnEntity spawn, UnitData unitData)
    {
        GameSounds.PrepareFighter(unitData);
        AssetsManager.PreloadUnit(spawn, unitData);
    }

    public void PreloadUnit(UnitData unitData, Action callbackCompletion) => AssetsManager.PreloadUnit(unitData, callbackCompletion);
    public void PreloadUnits(IReadOnlyCollection<string> assets, Action callbackCompletion) => AssetsManager.PreloadUnits(assets, callbackCompletion);
    public bool IsUnitPreloaded(UnitData unitData) => AssetsManager.ContainsUnit(unitData);
    public void UnloadUnit(UnitEntity unit) => AssetsManager.ReleaseUnitTemplate(unit.unitInfo.Data.GetTemplateAssetPath());
    public void InvalidateUnits() => AssetsManager.InvalidateUnits();
    public void UnloadAssets() => AssetsManager.Destroy();

    public IView? LoadUnit(UnitEntity unit)
    {
        if (AssetsManager.CreateFigure(unit.asset.Path) is not { } figure) return null;
        UnitViewController view = UnitViewController.Create(figure, viewController);
        view.Initialize(contexts, unit);
        return view;
    }

    public IView LoadText(FxEntity fx)
    {
        TextViewController text = viewController.TextPool.Claim();
        text.Initialize(contexts, fx);
        return text;
    }

    public void StopCameraShake() => viewController.BattleEnvironment.Camera.Shake.StopConstant(ShakeFadeOut);
    public bool IsStageFadeSplashActive() => viewController.BattleHud.IsSplashVisible;
}
