#pragma warning disable CS0649 // the generated layer writes the fields
namespace Tyrmoria.Entities.Tests;

// A small world to test the framework and its generated layer with: ships, ports and the weather.

public sealed class ShipAttribute() : ContextAttribute("Ship");
public sealed class PortAttribute() : ContextAttribute("Port");
public sealed class WeatherAttribute() : ContextAttribute("Weather");

[Ship, Port]
public sealed class NumberComponent : IComponent { [PrimaryEntityIndex] public int Value; }

[Ship, Port, Event(EventTarget.Self)]
public sealed class NameComponent : IComponent { public string Value = ""; }

[Ship, Event(EventTarget.Self), Event(EventTarget.Self, EventType.Removed)]
public sealed class CargoComponent : IComponent { public int Tons; public string? Kind; }

[Ship, Event(EventTarget.Self), Event(EventTarget.Self, EventType.Removed)]
public sealed class SailingComponent : IComponent;

[Ship, FlagPrefix("should")]
public sealed class TurnBackComponent : IComponent;

[Ship]
public sealed class CaptainComponent : IComponent { public ShipEntity? Follows; }

[Weather, Unique, Event(EventTarget.Any), Event(EventTarget.Any, EventType.Removed)]
public sealed class StormComponent : IComponent;

[Weather, Unique, Event(EventTarget.Any)]
public sealed class WindComponent : IComponent { public float Speed; }

[Weather, Unique, ComponentName("Forecast")]
public interface IForecast { string Tomorrow { get; } }
