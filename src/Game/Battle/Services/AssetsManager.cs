using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The unit templates of one battle: loads them beside the game, counts who uses them, lets go of the others.</summary>
sealed class AssetsManager(Contexts contexts)
{
    Contexts? _contexts = contexts;
    readonly Dictionary<string, AssetRef> _unitTemplates = [];
    readonly Queue<(SpawnEntity Spawn, UnitData Data)> m_Line = [];
    int _preloadUnitsCounter;
    Action? _preloadUnitsCallback;

    /// <summary>For a unit of the stage that is being loaded.</summary>
    public void PreloadUnit(SpawnEntity spawn, UnitData unitData)
    {
        string address = unitData.GetTemplateAssetPath();
        m_Line.Enqueue((spawn, unitData));
        if (!_unitTemplates.TryGetValue(address, out AssetRef? known)) Add(address, autoRelease: true, LetIn);
        else if (known.Handle.IsDone) LetIn();
        // Whoever began the load may wait for something else: this unit wants to be told as well.
        else Load(address, LetIn);
    }

    /// <summary>
    /// Units appear in the order in which they were asked for, whichever picture comes first: else the same seed would not
    /// give the same battle. One whose template is missing is sorted out when it is to be shown.
    /// </summary>
    void LetIn()
    {
        while (m_Line.TryPeek(out (SpawnEntity Spawn, UnitData Data) next))
        {
            // After a restart an entity may be somebody else's.
            bool isWaiting = next.Spawn is { Exists: true, hasUnitPreset: true, isDestroyed: false } && next.Spawn.unitPreset.DataId == next.Data.Id;
            if (isWaiting && _unitTemplates.TryGetValue(next.Data.GetTemplateAssetPath(), out AssetRef? entry) && !entry.Handle.IsDone) return;
            m_Line.Dequeue();
            if (isWaiting) next.Spawn.isPreloaded = true;
        }
    }

    /// <summary>For a hero that joins the army while it is being arranged.</summary>
    public void PreloadUnit(UnitData unitData, Action? done)
    {
        string address = unitData.GetTemplateAssetPath();
        if (ContainsUnit(unitData)) done?.Invoke();
        else if (_unitTemplates.ContainsKey(address)) Load(address, done);
        else Add(address, autoRelease: true, done);
    }

    /// <summary>Loads what is needed next, and gives up what was loaded for the last time and is used by nobody.</summary>
    public void PreloadUnits(IEnumerable<string> addresses, Action done)
    {
        HashSet<string> wanted = [.. addresses];
        foreach ((string address, AssetRef entry) in _unitTemplates.ToArray())
        {
            // Whoever stands there now may be gone when the next one of his kind is summoned, and nobody waits for a picture then.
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

    /// <summary>Whether it could appear at once; one whose template is missing does so as a dummy.</summary>
    public bool ContainsUnit(UnitData unitData) => _unitTemplates.TryGetValue(unitData.GetTemplateAssetPath(), out AssetRef? entry) && entry.Handle.IsDone;

    /// <summary>
    /// Counts one use, also of a template that is still on its way. One that does not exist has a figure as well: a neutral
    /// dummy, so that nobody is missing in the fight.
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

    /// <summary>The battle begins anew: what is in use goes with its last view, the rest now.</summary>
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

    /// <summary>Waits for a load that somebody else began; the use ends with the answer.</summary>
    void Load(string address, Action? done)
    {
        AssetHandle<FigureTemplate>? handle = null;
        handle = Assets.LoadAsync<FigureTemplate>(address, _ =>
        {
            Complete(done);
            handle!.Release();
        });
    }

    /// <summary>A failed load is an answer too. After the battle nobody wants to know.</summary>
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
