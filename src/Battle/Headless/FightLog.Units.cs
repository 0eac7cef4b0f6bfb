using Tyrmoria.Balance;

namespace Tyrmoria.Battle;

public sealed partial class FightLog
{
    /// <summary>Logs what happens to one unit.</summary>
    sealed class UnitView : IView, IKilledListener, IResurrectingRemovedListener, IShieldListener, IShieldRemovedListener,
        IImpactsOverTimeListener, IImpactsOverTimeRemovedListener
    {
        readonly FightLog _log;
        readonly HashSet<ImpactKind> m_States = [];
        float m_Shield;

        public UnitView(FightLog log, UnitEntity unit)
        {
            _log = log;
            unit.AddKilledListener(this);
            unit.AddResurrectingRemovedListener(this);
            unit.AddShieldListener(this);
            unit.AddShieldRemovedListener(this);
            unit.AddImpactsOverTimeListener(this);
            unit.AddImpactsOverTimeRemovedListener(this);
        }

        public Vector3D Position { set { } }
        public float Scale { set { } }
        public void Initialize(Contexts contexts, Entity entity) { }
        public void OnEntityDestroy() { }

        public void OnKilled(UnitEntity entity) => Tell(entity, "falls");
        public void OnResurrectingRemoved(UnitEntity entity) => Tell(entity, "is back");

        public void OnShield(UnitEntity entity, float hp, int impactId)
        {
            Tell(entity, hp > m_Shield ? $"has a shield of {Number(hp)}" : $"takes it on the shield, {Number(hp)} left");
            m_Shield = hp;
        }

        public void OnShieldRemoved(UnitEntity entity) => m_Shield = 0;

        public void OnImpactsOverTime(UnitEntity entity, Dictionary<int, List<int>> collection)
        {
            foreach (ImpactKind state in ImpactKinds.States)
            {
                if (!collection.ContainsKey((int)state.Type)) m_States.Remove(state);
                else if (m_States.Add(state)) Tell(entity, $"is {state.Adjective}");
            }
        }

        public void OnImpactsOverTimeRemoved(UnitEntity entity) => m_States.Clear();

        void Tell(UnitEntity unit, string what) => _log.Write($"{_log.NameOf(unit.id.Value)} {what}");
    }
}
