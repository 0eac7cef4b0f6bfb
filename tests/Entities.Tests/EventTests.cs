/*
 * Checks how changes to entities reach their listeners through the generated event systems. Heard
 * is the path for all tests: it clears the record, makes the changes, executes m_Events once as a
 * frame would, and returns what the Ear objects wrote down. Changes alone tell nobody; listeners
 * are called during Execute, with the state found then. All ears of a test share m_Heard, so the
 * string also shows the order of the calls.
 */
using Tyrmoria.Core;

namespace Tyrmoria.Entities.Tests;

public class EventTests
{
    readonly Contexts m_World = new();
    readonly List<string> m_Heard = [];
    readonly Feature m_Events;

    public EventTests() => m_Events = new Feature().Add(new ShipEventSystems(m_World)).Add(new WeatherEventSystems(m_World));

    /// <summary>
    /// Writes one line for each call, with its name in front to tell several ears apart.
    /// </summary>
    class Ear(List<string> heard, string name = "") :
        ICargoListener, ICargoRemovedListener, ISailingListener, ISailingRemovedListener, IAnyStormListener, IAnyStormRemovedListener, IShipNameListener
    {
        public Action? OnSail;
        public void OnCargo(ShipEntity entity, int tons, string? kind) => heard.Add($"{name}cargo {tons} {kind}");
        public void OnCargoRemoved(ShipEntity entity) => heard.Add($"{name}no cargo");
        /// <summary>
        /// The line is written before OnSail runs, so a listener that throws or changes the list
        /// has still been heard.
        /// </summary>
        public void OnSailing(ShipEntity entity) { heard.Add($"{name}sails"); OnSail?.Invoke(); }
        public void OnSailingRemoved(ShipEntity entity) => heard.Add($"{name}rests");
        public void OnAnyStorm(WeatherEntity entity) => heard.Add($"{name}storm");
        public void OnAnyStormRemoved(WeatherEntity entity) => heard.Add($"{name}calm");
        public void OnName(ShipEntity entity, string value) => heard.Add($"{name}is called {value}");
    }

    string Heard(params Action[] changes)
    {
        m_Heard.Clear();
        foreach (Action change in changes) change();
        m_Events.Execute();
        return string.Join("; ", m_Heard);
    }

    [Fact]
    public void Listeners_hear_a_change_once_a_frame_with_its_last_value()
    {
        ShipEntity ship = m_World.ship.CreateEntity();
        Ear ear = new(m_Heard);
        ship.AddSailingListener(ear);
        ship.AddSailingRemovedListener(ear);
        ship.AddCargoRemovedListener(ear);
        ship.AddShipNameListener(ear);

        // Four changes give one call with the last value. The cargo listener is added after the
        // cargo was set and hears of it all the same, because listeners are looked up only at
        // Execute.
        Assert.Equal("cargo 3 tea",
            Heard(() => ship.AddCargo(1, "salt"), () => ship.ReplaceCargo(2, "tea"), () => ship.ReplaceCargo(3, "tea"), () => ship.AddCargoListener(ear)));
        // Off again before the frame ends: only the final state is told, though the ship was not
        // sailing before either.
        Assert.Equal("rests", Heard(() => ship.isSailing = true, () => ship.isSailing = false));
        Assert.Equal("sails", Heard(() => ship.isSailing = true));
        // Setting a flag to the value it already has is no change.
        Assert.Equal("", Heard(() => ship.isSailing = true));
        Assert.Equal("sails", Heard(() => ship.isSailing = false, () => ship.isSailing = true));
        // The name is changed first but heard last: the order follows the systems, not the
        // changes.
        Assert.Equal("no cargo; is called Swan", Heard(() => ship.ReplaceName("Swan"), ship.RemoveCargo));
        // Destroying a sailing ship must not be told as its coming to rest.
        Assert.Equal("", Heard(ship.Destroy));
    }

    [Fact]
    public void Listeners_are_registered_as_often_as_they_say()
    {
        ShipEntity ship = m_World.ship.CreateEntity();
        Ear ear = new(m_Heard), other = new(m_Heard, "the other ");
        ship.AddSailingListener(ear);
        ship.AddSailingListener(ear);
        ship.AddSailingListener(other);
        // The ear is registered twice, so this runs twice in one event; the check keeps it from
        // removing the other listener a second time.
        ear.OnSail = () => { if (ship.sailingListener.value.Contains(other)) ship.RemoveSailingListener(other); };
        // Who is taken off during a call still hears this change.
        Assert.Equal("sails; sails; the other sails", Heard(() => ship.isSailing = true));
        // Takes away one of the two registrations, so one call is left.
        ship.RemoveSailingListener(ear);
        Assert.Equal("sails", Heard(() => ship.isSailing = false, () => ship.isSailing = true));
        // With false the emptied listener component stays on the ship. The next removal finds no
        // such listener, does not throw, and takes the empty component away.
        ship.RemoveSailingListener(ear, false);
        Assert.True(ship.hasSailingListener);
        ship.RemoveSailingListener(ear);
        Assert.False(ship.hasSailingListener);
    }

    [Fact]
    public void A_value_that_went_and_came_back_is_told_as_there()
    {
        Ear ear = new(m_Heard);
        // Setting the wind yields an entity to hang the listeners on; the storm is then switched
        // through the context.
        WeatherEntity holder = m_World.weather.SetWind(1);
        holder.AddAnyStormListener(ear);
        holder.AddAnyStormRemovedListener(ear);
        Assert.Equal("storm", Heard(() => m_World.weather.isStorm = true));
        // The storm was already on. Going off and on within a frame tells "storm" again and leaves
        // out "calm".
        Assert.Equal("storm", Heard(() => m_World.weather.isStorm = false, () => m_World.weather.isStorm = true));
        Assert.Equal("calm", Heard(() => m_World.weather.isStorm = false));
    }

    [Fact]
    public void A_failing_listener_keeps_nothing_from_the_others()
    {
        ShipEntity ship = m_World.ship.CreateEntity();
        ship.AddSailingListener(new Ear(m_Heard) { OnSail = () => throw new InvalidOperationException("lost its way") });
        ship.AddSailingListener(new Ear(m_Heard, "the second "));
        List<string> log = [];
        void Listen(LogLevel level, string line) => log.Add(line);
        Log.Written += Listen;
        // Log.Written is static, so the handler must come off even when the assertion fails.
        try { Assert.Equal("sails; the second sails", Heard(() => ship.isSailing = true)); }
        finally { Log.Written -= Listen; }
        Assert.Contains("lost its way", Assert.Single(log));
    }
}
