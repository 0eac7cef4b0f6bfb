using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Cache of the unit templates of one battle. It loads them in the background, counts how many views use each, and releases the unused ones.</summary>
sealed class AssetsManager(Contexts contexts)
{
    Contexts? _contexts = contexts;
    readonly Dictionary<string, AssetRef> _unitTemplates = [];
    readonly Queue<(SpawnEntity Spawn, UnitData Data)> m_Line = [];
    int _preloadUnitsCounter;
    Action? _preloadUnitsCallback;

    /// <summary>Loads the template of a unit of the stage that is being loaded.</summary>
    public void PreloadUnit(SpawnEntity spawn, UnitData unitData)
    {
        string address = unitData.GetTemplateAssetPath();
        m_Line.Enqueue((spawn, unitData));
        if (!_unitTemplates.TryGetValue(address, out AssetRef? known)) Add(address, autoRelease: true, LetIn);
        else if (known.Handle.IsDone) LetIn();
        // The callback of the load that is already running belongs to another caller, so this unit needs its own.
        else Load(address, LetIn);
    }

    /// <summary>
    /// Marks units as loaded in the order in which they were requested, whichever template is ready first: otherwise
    /// the same seed would not give the same battle. A unit whose template is missing is handled when it is shown.
    /// </summary>
    void LetIn()
    {
        while (m_Line.TryPeek(out (SpawnEntity Spawn, UnitData Data) next))
        {
            // After a restart the entity may have been reused for another unit.
            bool isWaiting = next.Spawn is { Exists: true, hasUnitPreset: true, isDestroyed: false } && next.Spawn.unitPreset.DataId == next.Data.Id;
            if (isWaiting && _unitTemplates.TryGetValue(next.Data.GetTemplateAssetPath(), out AssetRef? entry) && !entry.Handle.IsDone) return;
            m_Line.Dequeue();
            if (isWaiting) next.Spawn.isPreloaded = true;
        }
    }

    /// <summary>Loads the template of a hero who joins the army in the line-up.</summary>
    public void PreloadUnit(UnitData unitData, Action? done)
    {
        string address = unitData.GetTemplateAssetPath();
        if (ContainsUnit(unitData)) done?.Invoke();
        else if (_unitTemplates.ContainsKey(address)) Load(address, done);
        else Add(address, autoRelease: true, done);
    }

    /// <summary>Loads the templates that are needed next, and releases those that are neither needed nor in use.</summary>
    public void PreloadUnits(IEnumerable<string> addresses, Action done)
    {
        HashSet<string> wanted = [.. addresses];
        foreach ((string address, AssetRef entry) in _unitTemplates.ToArray())
        {
            // The last unit of a kind may be gone when the next one is summoned. Its template stays loaded, because the fight can't wait for it then.
            if (wanted.Contains(address)) entry.AutoRelease = false;
            if (!entry.Handle.IsDone) continue;
            if (entry.Counter > 0 || wanted.Contains(address)) wanted.Remove(address);
            else Release(address, entry);
        }
        if (wanted.Count == 0)
        {
            done();
            return;
        }
        _preloadUnitsCallback = done;
        foreach (string address in wanted)
        {
            _preloadUnitsCounter++;
            if (_unitTemplates.ContainsKey(address)) Load(address, UnitPreloaded);
            else Add(address, autoRelease: false, UnitPreloaded);
        }
    }

    void UnitPreloaded()
    {
        if (--_preloadUnitsCounter > 0) return;
        _preloadUnitsCounter = 0;
        Action? done = _preloadUnitsCallback;
        _preloadUnitsCallback = null;
        done?.Invoke();
    }

    /// <summary>Whether the unit can be shown at once. If its template is missing, it is shown as a dummy.</summary>
    public bool ContainsUnit(UnitData unitData) => _unitTemplates.TryGetValue(unitData.GetTemplateAssetPath(), out AssetRef? entry) && entry.Handle.IsDone;

    /// <summary>
    /// Creates a figure and counts one use of its template. While the template is still loading, the use is counted as well, but
    /// the result is null. If the template doesn't exist, the figure is a grey dummy, so that no unit is missing in the fight.
    /// </summary>
    public FigureNode? CreateFigure(string address)
    {
        if (!_unitTemplates.TryGetValue(address, out AssetRef? entry)) return null;
        entry.Counter++;
        if (!entry.Handle.IsDone) return null;
        return entry.Handle.Asset?.Create() ?? new FigureNode(ArtLibrary.Shared.NewFigure(Assets.Addresses.NameOf(address)));
    }

    public void ReleaseUnitTemplate(string address)
    {
        if (!_unitTemplates.TryGetValue(address, out AssetRef? entry)) return;
        entry.Counter--;
        if (entry is { Counter: <= 0, AutoRelease: true }) Release(address, entry);
    }

    /// <summary>Call this when the battle begins anew. Templates in use are released with their last view, the others now.</summary>
    public void InvalidateUnits()
    {
        foreach ((string address, AssetRef entry) in _unitTemplates.ToArray())
        {
            if (entry.Counter > 0) entry.AutoRelease = true;
            else Release(address, entry);
        }
    }

    public void Destroy()
    {
        foreach (AssetRef entry in _unitTemplates.Values) entry.Handle.Release();
        _unitTemplates.Clear();
        m_Line.Clear();
        _contexts = null;
    }

    void Add(string address, bool autoRelease, Action? done) =>
        _unitTemplates.Add(address, new AssetRef { AutoRelease = autoRelease, Handle = Assets.LoadAsync<FigureTemplate>(address, _ => Complete(done)) });

    /// <summary>Waits for a load that another caller has started. The handle is released as soon as the load is done.</summary>
    void Load(string address, Action? done)
    {
        AssetHandle<FigureTemplate>? handle = null;
        handle = Assets.LoadAsync<FigureTemplate>(address, _ =>
        {
            Complete(done);
            handle!.Release();
        });
    }

    /// <summary>Also called when the load has failed. After the battle the callback is dropped.</summary>
    void Complete(Action? done)
    {
        if (_contexts is not null) done?.Invoke();
    }

    void Release(string address, AssetRef entry)
    {
        entry.Handle.Release();
        _unitTemplates.Remove(address);
    }
}
