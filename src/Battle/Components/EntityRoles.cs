namespace Tyrmoria.Battle;

// Some systems treat several kinds of entities alike. What they ask of them stands here, and who answers to it.

/// <summary>Whoever walks or flies.</summary>
public interface IMovableEntity : IMoveEntity, IPositionEntity;

/// <summary>Gets a view from the template that its asset names.</summary>
public interface IViewableEntity : IAssetEntity, IViewEntity, IDestroyedEntity;

/// <summary>Its view follows its position.</summary>
public interface IRenderPositionEntity : IPositionEntity, IViewEntity;

/// <summary>Its view follows its scale.</summary>
public interface IViewScaleEntity : IScaleEntity, IViewEntity;

/// <summary>Goes without further ado when it is marked as destroyed.</summary>
public interface IDestroyableEntity : IDestroyedEntity;

public partial class ActionEntity : IDestroyableEntity;
public partial class FxEntity : IViewableEntity, IRenderPositionEntity, IViewScaleEntity;
public partial class GameEntity : IDestroyableEntity;
public partial class ProjectileEntity : IMovableEntity, IViewableEntity, IRenderPositionEntity, IViewScaleEntity;
public partial class SpawnEntity : IDestroyableEntity;
public partial class SpawnSectorEntity : IViewableEntity, IRenderPositionEntity;
public partial class UnitEntity : IMovableEntity, IRenderPositionEntity, IViewScaleEntity;
