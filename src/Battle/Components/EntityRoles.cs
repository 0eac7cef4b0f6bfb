namespace Tyrmoria.Battle;

// Some systems treat several kinds of entities alike. These interfaces say what such a system needs, and the classes below which entities have it.

/// <summary>An entity that walks or flies.</summary>
public interface IMovableEntity : IMoveEntity, IPositionEntity;

/// <summary>An entity that gets a view from the template that its asset names.</summary>
public interface IViewableEntity : IAssetEntity, IViewEntity, IDestroyedEntity;

/// <summary>An entity whose view follows its position.</summary>
public interface IRenderPositionEntity : IPositionEntity, IViewEntity;

/// <summary>An entity whose view follows its scale.</summary>
public interface IViewScaleEntity : IScaleEntity, IViewEntity;

/// <summary>An entity that needs no further steps when it is marked as destroyed.</summary>
public interface IDestroyableEntity : IDestroyedEntity;

public partial class ActionEntity : IDestroyableEntity;
public partial class FxEntity : IViewableEntity, IRenderPositionEntity, IViewScaleEntity;
public partial class GameEntity : IDestroyableEntity;
public partial class ProjectileEntity : IMovableEntity, IViewableEntity, IRenderPositionEntity, IViewScaleEntity;
public partial class SpawnEntity : IDestroyableEntity;
public partial class SpawnSectorEntity : IViewableEntity, IRenderPositionEntity;
public partial class UnitEntity : IMovableEntity, IRenderPositionEntity, IViewScaleEntity;
