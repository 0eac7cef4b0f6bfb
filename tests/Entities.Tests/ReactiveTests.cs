namespace Tyrmoria.Entities.Tests;

public class ReactiveTests
{
    readonly Contexts m_World = new();

    sealed class Recorder(params ReadOnlySpan<ICollector<ShipEntity>> collectors) : ReactiveSystem<ShipEntity>(collectors)
    {
        public readonly List<ShipEntity[]> Runs = [];
        protected override bool Filter(ShipEntity ship) => ship.hasCargo;
        protected override void Execute(List<ShipEntity> ships) => Runs.Add([.. ships]);
    }

    [Fact]
    public void A_system_runs_once_for_all_changes_since_its_last_run()
    {
        Recorder system = new(m_World.ship.CreateCollector(ShipMatcher.Cargo));
        ShipEntity first = m_World.ship.CreateEntity(), second = m_World.ship.CreateEntity(), gone = m_World.ship.CreateEntity();
        system.Execute();

        second.AddCargo(1, null);
        gone.AddCargo(1, null);
        first.AddCargo(1, null);
        second.ReplaceCargo(2, null);
        gone.Destroy();
        system.Execute();
        system.Execute();
        Assert.Equal([second, first], Assert.Single(system.Runs));

        // An equal value counts as a change.
        first.ReplaceCargo(1, null);
        system.Execute();
        Assert.Equal([first], system.Runs[1]);
    }

    [Fact]
    public void What_a_system_collected_is_dropped_when_it_is_cleared_or_switched_off()
    {
        Recorder system = new(m_World.ship.CreateCollector(ShipMatcher.Sailing.AddedOrRemoved()));
        Feature all = new Feature().Add(new Feature("inner").Add(system));
        ShipEntity ship = m_World.ship.CreateEntity();
        ship.AddCargo(1, null);

        int Runs(Action before)
        {
            system.Runs.Clear();
            before();
            all.Execute();
            return system.Runs.Count;
        }
        Assert.Equal(1, Runs(() => ship.isSailing = true));
        Assert.Equal(0, Runs(() => ship.isSailing = true));
        Assert.Equal(0, Runs(() => { ship.isSailing = false; all.ClearReactiveSystems(); }));
        Assert.Equal(1, Runs(() => ship.isSailing = true));
        Assert.Equal(0, Runs(() => { all.DeactivateReactiveSystems(); ship.isSailing = false; }));
        Assert.Equal(0, Runs(() => { ship.isSailing = true; all.ActivateReactiveSystems(); }));
        Assert.Equal(1, Runs(() => ship.isSailing = false));
    }

    [Fact]
    public void Steady_work_allocates_nothing()
    {
        Recorder system = new(m_World.ship.CreateCollector(ShipMatcher.Name));
        Group<ShipEntity> group = m_World.ship.GetGroup(ShipMatcher.AllOf(ShipMatcher.Number, ShipMatcher.Sailing));
        List<ShipEntity> buffer = [];
        void Frame(int frame)
        {
            for (int i = 0; i < 5; i++)
            {
                ShipEntity ship = m_World.ship.CreateEntity();
                ship.AddNumber(frame * 5 + i);
                ship.ReplaceName("ship");
                ship.isSailing = true;
            }
            system.Execute();
            foreach (ShipEntity ship in group.GetEntities(buffer)) ship.Destroy();
            m_World.Recycle();
        }
        for (int frame = 0; frame < 100; frame++) Frame(frame);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int frame = 100; frame < 200; frame++) Frame(frame);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
