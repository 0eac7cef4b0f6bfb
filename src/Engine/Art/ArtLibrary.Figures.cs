using System.Collections.Concurrent;

namespace Tyrmoria.Engine;

/// <summary>One clip of a figure, as the rules of battle need it: its name, and when it hits (-1: never).</summary>
public readonly record struct ClipFacts(string Name, float Hit);

public sealed partial class ArtLibrary
{
    readonly ConcurrentDictionary<string, Lazy<FigureModel>> m_Models = new();
    readonly ConcurrentDictionary<string, Lazy<FigureRig>> m_Rigs = new();
    readonly ConcurrentDictionary<FigureRig, Lazy<Dictionary<string, FigureClip>>> m_Clips = new();

    /// <summary>Names of all characters. Things with joints that are no characters lie in folders below, such as "fx/counter".</summary>
    public string[] FigureNames => [.. Names("recipes").Where(HasFigure)];

    static string[] Names(string kind) => [.. ContentFolder.Files($"{Folder}/{kind}", "*.json").Select(Path.GetFileNameWithoutExtension)!];

    public bool HasFigure(string recipe) => ContentFolder.Exists($"{Folder}/recipes/{recipe}.json");

    /// <summary>A new figure in its stance. If the recipe is missing, it is a grey dummy with the usual clips.</summary>
    public Figure NewFigure(string recipe) => new(this, Model(recipe));

    /// <summary>The clips of a figure, in no order; "resurrect" is its death, played backwards.</summary>
    public IReadOnlyList<ClipFacts> ClipsOf(string recipe)
    {
        FigureModel model = Model(recipe);
        List<ClipFacts> facts = [];
        foreach (string name in model.ClipNames)
        {
            if (name.StartsWith("stance_", StringComparison.Ordinal) || model.Clip(name) is not { } clip) continue;
            facts.Add(new ClipFacts(name, clip.Hit));
        }
        if (model.Clip("death") is not null) facts.Add(new ClipFacts("resurrect", -1));
        return facts;
    }

    internal FigureFrames Frames { get; } = new();
    internal Tints Tints { get; } = new();

    /// <summary>
    /// Starts drawing the bitmaps of a figure that will soon be shown at this size.
    /// Idle and walking come first; other clips are made when they are played.
    /// </summary>
    /// <param name="scale">of the node that will show it; <see cref="Measures.FigureScale"/> in battle</param>
    public void PreloadFigure(string recipe, float scale, params ReadOnlySpan<string> clips)
    {
        FigureModel model = Model(recipe);
        scale *= MathF.Min(PixelScale, FigureNode.LargestBakedScale);
        if (clips.IsEmpty) clips = ["idle", "walking"];
        foreach (string clip in clips)
            if (model.Clip(clip) is { } found) Frames.Get(model, found, scale, urgent: false);
    }

    /// <summary>Bitmaps of figures that worker threads are still making.</summary>
    public int PreloadsLeft => Frames.Left;

    /// <summary>Memory that the bitmaps of figures take.</summary>
    public long FigureBytes => Frames.Bytes;

    internal FigureModel Model(string recipe) =>
        m_Models.GetOrAdd(recipe, static (name, art) => new Lazy<FigureModel>(() => art.LoadModel(name)), this).Value;

    FigureModel LoadModel(string recipe) =>
        Try(() => new FigureModel(recipe, ArtNode.ReadFile($"{Folder}/recipes/{recipe}.json"), this), recipe) ?? StandIn.Model(recipe, this);

    internal FigureRig Rig(string name) =>
        m_Rigs.GetOrAdd(name, static name => new Lazy<FigureRig>(() => new FigureRig(name, ArtNode.ReadFile($"{Folder}/rigs/{name}.json")))).Value;

    internal Dictionary<string, FigureClip> Clips(FigureRig rig) =>
        m_Clips.GetOrAdd(rig, static (rig, art) => new Lazy<Dictionary<string, FigureClip>>(() => art.LoadClips(rig)), this).Value;

    Dictionary<string, FigureClip> LoadClips(FigureRig rig)
    {
        Dictionary<string, FigureClip> clips = [];
        ArtNode? file = Try(() => ArtNode.ReadFile($"{Folder}/clips/{rig.ClipFile}.json"));
        foreach ((string name, ArtNode clip) in file?.Fields ?? new Dictionary<string, ArtNode>())
            if (Try(() => new FigureClip(name, clip, rig)) is { } read) clips[name] = read;
        return clips;
    }
}
