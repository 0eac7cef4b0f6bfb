/*
 * Checks that groups follow their entities: which are in, in what order, and when a destroyed one
 * is handed out again. Ships from the helper Ship have cargo and a captain and do not sail, so
 * they match most groups used here from the start. Each change to a component moves a ship in or
 * out at once, without a frame in between.
 */
namespace Tyrmoria.Entities.Tests;

public class GroupTests
{
    readonly ShipContext m_Ships = new();

    [Fact]
    public void A_group_holds_exactly_what_matches_now()
    {
        Group<ShipEntity> waiting = m_Ships.GetGroup(ShipMatcher.AllOf(ShipMatcher.Cargo, ShipMatcher.Captain).NoneOf(ShipMatcher.Sailing));
        Group<ShipEntity> either = m_Ships.GetGroup(ShipMatcher.AnyOf(ShipMatcher.Sailing, ShipMatcher.TurnBack));
        // The order in which a matcher names its components makes no difference: the same group
        // comes back.
        Assert.Same(waiting, m_Ships.GetGroup(ShipMatcher.AllOf(ShipMatcher.Captain, ShipMatcher.Cargo).NoneOf(ShipMatcher.Sailing)));

        ShipEntity first = Ship(), second = Ship();
        Assert.Equal([first, second], waiting);

        first.isSailing = true;
        Assert.Equal([second], waiting);
        Assert.Equal([first], either);
        Assert.Same(second, waiting.GetSingleEntity());

        first.isSailing = false;
        // Coming back counts as joining anew, so the first ship now stands behind the second.
        Assert.Equal([second, first], waiting);
        // GetSingleEntity returns the only member, null for an empty group, and throws when there
        // are two.
        Assert.Throws<EntityException>(() => waiting.GetSingleEntity());

        second.Destroy();
        first.RemoveCargo();
        Assert.Empty(waiting);
        Assert.Null(waiting.GetSingleEntity());

        // A group that is asked for late starts with what is there.
        Assert.Equal([first], m_Ships.GetGroup(ShipMatcher.Captain));
    }

    [Fact]
    public void Whoever_goes_last_stands_behind_all_others_in_each_group()
    {
        Group<ShipEntity> loaded = m_Ships.GetGroup(ShipMatcher.Cargo), sailing = m_Ships.GetGroup(ShipMatcher.Sailing);
        ShipEntity first = Ship(), second = Ship(), third = Ship();
        first.isSailing = third.isSailing = true;
        // From first, second, third the order turns to second, third, first, and with the next
        // call to third, first, second. The second ship does not sail, so its move leaves that
        // group alone.
        first.GoLast();
        second.GoLast();
        Assert.Equal([third, first, second], loaded);
        Assert.Equal([third, first], sailing);
        Assert.Equal([third, first, second], m_Ships.GetEntities([]));
        first.Destroy();
        Assert.Equal([third, second], loaded);
        Assert.Throws<EntityException>(first.GoLast);
    }

    [Fact]
    public void A_loop_over_a_changing_group_is_refused()
    {
        Group<ShipEntity> loaded = m_Ships.GetGroup(ShipMatcher.Cargo);
        Ship();
        Ship();
        // Removing the cargo takes the ship out of the group being walked. Two ships are needed so
        // that the loop has another step to take afterwards.
        Assert.Throws<InvalidOperationException>(() => { foreach (ShipEntity ship in loaded) ship.RemoveCargo(); });
        // GetEntities fills a separate list, which stays as it is while the group shrinks.
        foreach (ShipEntity ship in loaded.GetEntities([])) ship.RemoveCargo();
        Assert.Empty(loaded);
    }

    [Fact]
    public void A_destroyed_entity_is_used_again_after_the_frame_and_not_before()
    {
        ShipEntity first = Ship();
        first.Destroy();
        // Until Recycle runs, old references may still point at the destroyed ship, so a new one
        // must be another object.
        Assert.NotSame(first, Ship());
        m_Ships.Recycle();
        ShipEntity again = m_Ships.CreateEntity();
        Assert.Same(first, again);
        // The same object returns, but without its former components.
        Assert.False(again.hasCargo);

        // Whoever collected it still has to see it.
        Collector<ShipEntity> collector = m_Ships.CreateCollector(ShipMatcher.Cargo);
        ShipEntity collected = Ship();
        collected.Destroy();
        m_Ships.Recycle();
        // The collector still holds the destroyed ship, so Recycle has to keep it back; only after
        // Clear does the next Recycle free it.
        Assert.NotSame(collected, m_Ships.CreateEntity());
        collector.Clear();
        m_Ships.Recycle();
        Assert.Same(collected, m_Ships.CreateEntity());
    }

    ShipEntity Ship()
    {
        ShipEntity ship = m_Ships.CreateEntity();
        ship.AddCargo(1, null);
        ship.AddCaptain(null);
        return ship;
    }
}
