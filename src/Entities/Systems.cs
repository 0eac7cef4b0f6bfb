namespace Tyrmoria.Entities;

public interface ISystem;

public interface IInitializeSystem : ISystem { void Initialize(); }

/// <summary>Runs once a frame.</summary>
public interface IExecuteSystem : ISystem { void Execute(); }

/// <summary>Runs once a frame, after every system has executed.</summary>
public interface ICleanupSystem : ISystem { void Cleanup(); }

/// <summary>Runs with what has changed since its last run.</summary>
public interface IReactiveSystem : IExecuteSystem
{
    void Activate();
    /// <summary>Stops collecting and drops what was collected.</summary>
    void Deactivate();
    /// <summary>Drops what was collected and goes on collecting.</summary>
    void Clear();
}

/// <summary>A named list of systems. They run in the order in which they were added; a list in a list runs in its place.</summary>
public class Feature(string name = "") : IInitializeSystem, IExecuteSystem, ICleanupSystem
{
    readonly List<IInitializeSystem> m_Initialize = [];
    readonly List<ICleanupSystem> m_Cleanup = [];
    readonly List<IReactiveSystem> m_Reactive = [];
    readonly List<Feature> m_Features = [];
    IExecuteSystem[] m_Execute = [];

    public string Name { get; } = name;

    public Feature Add(ISystem system)
    {
        if (system is IInitializeSystem initialize) m_Initialize.Add(initialize);
        if (system is IExecuteSystem execute) m_Execute = [.. m_Execute, execute];
        if (system is ICleanupSystem cleanup) m_Cleanup.Add(cleanup);
        if (system is IReactiveSystem reactive) m_Reactive.Add(reactive);
        if (system is Feature feature) m_Features.Add(feature);
        return this;
    }

    public virtual void Initialize()
    {
        foreach (IInitializeSystem system in m_Initialize) system.Initialize();
    }

    public virtual void Execute()
    {
        foreach (IExecuteSystem system in m_Execute) system.Execute();
    }

    public virtual void Cleanup()
    {
        foreach (ICleanupSystem system in m_Cleanup) system.Cleanup();
    }

    public void ActivateReactiveSystems()
    {
        foreach (IReactiveSystem system in m_Reactive) system.Activate();
        foreach (Feature feature in m_Features) feature.ActivateReactiveSystems();
    }

    public void DeactivateReactiveSystems()
    {
        foreach (IReactiveSystem system in m_Reactive) system.Deactivate();
        foreach (Feature feature in m_Features) feature.DeactivateReactiveSystems();
    }

    public void ClearReactiveSystems()
    {
        foreach (IReactiveSystem system in m_Reactive) system.Clear();
        foreach (Feature feature in m_Features) feature.ClearReactiveSystems();
    }

    public override string ToString() => Name;
}
