using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>One of the things that a frame's picture consists of: a camera with its world, or the interface.</summary>
public interface IStageLayer
{
    /// <summary>Layers are drawn from the lowest to the highest, equal ones as they were added.</summary>
    int Depth { get; }

    /// <summary>Whether it hides everything below it, which is then not drawn.</summary>
    bool HidesOthers => false;

    /// <summary>Draws in pixels of the <see cref="Screen"/>.</summary>
    void Draw(SKCanvas canvas);
}

/// <summary>Everything that is drawn in a frame, on any canvas.</summary>
public static class Stage
{
    static readonly List<IStageLayer> s_Layers = [];
    static readonly SKPictureRecorder s_Recorder = new();

    public static SKColor Background { get; set; } = SKColors.Black;

    public static void Add(IStageLayer layer) => s_Layers.Add(layer);
    public static void Remove(IStageLayer layer) => s_Layers.Remove(layer);

    public static void Draw(SKCanvas canvas)
    {
        canvas.Clear(Background);
        Sort();
        // By index: a list's enumerator would cost a check for each layer.
        int first = s_Layers.Count - 1;
        while (first > 0 && !s_Layers[first].HidesOthers) first--;
        for (int i = Math.Max(0, first); i < s_Layers.Count; i++)
        {
            int saved = canvas.Save();
            try { s_Layers[i].Draw(canvas); }
            catch (Exception exception) { Log.Error($"Drawing {s_Layers[i].GetType().Name}", exception); }
            canvas.RestoreToCount(saved);
        }
    }

    /// <summary>Records the frame as a picture that several threads can draw, each a part of it. The caller disposes of it.</summary>
    public static SKPicture Record()
    {
        Draw(s_Recorder.BeginRecording(new SKRect(0, 0, Screen.Width, Screen.Height), useRTree: true));
        return s_Recorder.EndRecording();
    }

    /// <summary>Like <see cref="Record()"/>, but also marks what has changed since the last call of this method.</summary>
    public static SKPicture Record(Patches changed)
    {
        Traces.Begin();
        SKPicture picture = Record();
        changed.Clear();
        Traces.End(changed);
        return picture;
    }

    /// <summary>
    /// Sorts by insertion: there are few layers, nearly always in order already.
    /// This is cheaper than keeping track of every change of a depth.
    /// </summary>
    static void Sort()
    {
        for (int i = 1; i < s_Layers.Count; i++)
        {
            IStageLayer layer = s_Layers[i];
            int at = i;
            for (; at > 0 && s_Layers[at - 1].Depth > layer.Depth; at--) s_Layers[at] = s_Layers[at - 1];
            s_Layers[at] = layer;
        }
    }
}
