/*
 * Declares the attributes that assign component types to contexts, each passing its context's name
 * to ContextAttribute as text. C# lets the suffix be dropped, so AbilityAttribute is written
 * [Ability]. One component can carry several, as StageTimeComponent does with GameState and Meta.
 * The same names recur in entity types such as UnitEntity.
 */
namespace Tyrmoria.Battle;

// The kinds of entities in a battle. A component has the attribute of each kind that can carry it.

public sealed class AbilityAttribute() : ContextAttribute("Ability");
public sealed class AbilityImpactAttribute() : ContextAttribute("AbilityImpact");
public sealed class AbilityTriggerAttribute() : ContextAttribute("AbilityTrigger");
public sealed class ActionAttribute() : ContextAttribute("Action");
public sealed class FxAttribute() : ContextAttribute("Fx");
public sealed class GameAttribute() : ContextAttribute("Game");
public sealed class GameStateAttribute() : ContextAttribute("GameState");
public sealed class InputAttribute() : ContextAttribute("Input");
public sealed class MetaAttribute() : ContextAttribute("Meta");
public sealed class ProjectileAttribute() : ContextAttribute("Projectile");
public sealed class SoundAttribute() : ContextAttribute("Sound");
public sealed class SpawnAttribute() : ContextAttribute("Spawn");
public sealed class SpawnSectorAttribute() : ContextAttribute("SpawnSector");
public sealed class UnitAttribute() : ContextAttribute("Unit");
