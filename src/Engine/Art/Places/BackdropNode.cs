using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>The state of a building of the hub. Not every building has a picture for each state.</summary>
public enum BuildingStage
{
    Finished,
    Ruined,

    /// <summary>Repaired, but not opened by the player yet.</summary>
    Closed,
}

/// <summary>
/// The picture behind everything: a battlefield, the castle hub or the world map. Its upper left corner is the node's
/// place. Its bitmaps are made on worker threads; until they are there, the place is seen blurred.
/// </summary>
public sealed class BackdropNode : Node, IMovingPicture
{
    /// <summary>
    /// The largest scales at which places are painted. The CPU takes four times as long for stretched
    /// pixels as for copied ones, so a battlefield is painted in the window's own size up to 2560x1440. The
    /// castle and the map have a lower limit: they have a dozen layers, each several windows wide.
    /// </summary>
    const float LargestScale = 2, LargestPannedScale = 1.5f;

    /// <summary>
    /// Scale of the blurred sketch. It is painted in a few hundredths of a second,
    /// while the final pictures take one second, and five on a busy machine.
    /// </summary>
    const float SketchScale = 0.125f;

    static readonly SKSamplingOptions s_Linear = new(SKFilterMode.Linear), s_Exact = new(SKFilterMode.Nearest);

    readonly ArtLibrary m_Art;
    readonly Place m_Place;
    readonly SKPaint m_Paint = new();
    readonly Dictionary<string, BuildingState> m_Buildings = [];
    readonly Dictionary<string, Node> m_Rooms = [];
    readonly RestingView m_Resting = new();
    PlacePictures? m_Pictures;
    bool m_IsSketch;
    float m_Scale, m_Window;
    float m_Time;

    sealed class BuildingState
    {
        public BuildingStage Stage;
        public SKColor Tint = SKColors.White;
        public float Light;
        public Vector2 Stretch = Vector2.One;
        public BuildingStage Next;
        public float Built;
    }

    /// <param name="place">the file's name: "field", "hub", "world" …</param>
    public BackdropNode(string place, SceneObject? parent = null, ArtLibrary? art = null) : base(place, parent)
    {
        m_Art = art ?? ArtLibrary.Shared;
        m_Place = m_Art.Place(place);
        Add(new PictureClock(this));
        MakePictures();
    }

    /// <summary>Whether the view has not been panned for a while, so that its layers are drawn as a few prepared bitmaps.</summary>
    internal bool IsResting => m_Resting.IsReady;

    /// <summary>Whether the final pictures can be drawn, and not only the blurred sketch.</summary>
    public bool IsReady => m_Pictures is not null && !m_IsSketch;
    public Vector2 Size => new(m_Place.Width, m_Place.Height);

    /// <summary>How far the camera stands from the upper left corner. Far layers follow it slowly.</summary>
    public Vector2 Pan
    {
        get;
        set
        {
            field = value;
            foreach (Node room in m_Rooms.Values) room.Position = -value;
        }
    }

    /// <summary>The parent of nodes between two layers, in front of the one and behind the other: "room" in the place's file, at depth 1.</summary>
    public Node Room(string name)
    {
        if (!m_Rooms.TryGetValue(name, out Node? room)) m_Rooms[name] = room = new Node(name, this) { Position = -Pan };
        return room;
    }

    /// <summary>World map: the places along the road, in their order.</summary>
    public IEnumerable<Vector2> Episodes => m_Place.Episodes.Select(static p => new Vector2(p.X, p.Y));

    public bool RealTime { get; set; }
    public void Advance(float seconds) => m_Time += seconds;

    /// <summary>How much of a place's width the window shows at its scale.</summary>
    static float Window => MathF.Round(MathF.Max(Measures.ScreenWidth, Measures.ScreenHeight * Screen.Width / Screen.Height));

    static float ScaleOf(ArtLibrary art, Place place) => MathF.Min(art.PixelScale, place.Pans ? LargestPannedScale : LargestScale);

    /// <summary>The pictures of a place that are painted before it opens.</summary>
    sealed record Ahead(string Place, float Scale, float Window, Task<PlacePictures> Pictures)
    {
        public bool Fits(string place, float scale, float window) => (Place, Scale, Window) == (place, scale, window);
        public void Drop() =>
            Pictures.ContinueWith(static painted => painted.GetAwaiter().GetResult().Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
    }

    /// <summary>After a fight there are two places that may open next.</summary>
    const int MostAhead = 2;

    static readonly List<Ahead> s_Ahead = [];

    /// <summary>Begins to paint a place that may open next, while something else is still on the screen.</summary>
    public static void Prepare(string place)
    {
        ArtLibrary art = ArtLibrary.Shared;
        (float scale, float window) = (ScaleOf(art, art.Place(place)), Window);
        if (art.DrawsAtOnce || s_Ahead.Exists(ahead => ahead.Fits(place, scale, window))) return;
        if (s_Ahead.Count == MostAhead)
        {
            s_Ahead[0].Drop();
            s_Ahead.RemoveAt(0);
        }
        s_Ahead.Add(new(place, scale, window, Task.Run(() => new PlacePictures(art, art.Place(place), scale, window))));
    }

    /// <summary>
    /// The pictures that were prepared for this place, or new ones. Those prepared for
    /// other places are released, because they would only fill the memory.
    /// </summary>
    Task<PlacePictures> Paint(float scale, float window)
    {
        Ahead? own = s_Ahead.Find(ahead => ahead.Fits(Name, scale, window));
        foreach (Ahead other in s_Ahead)
            if (other != own) other.Drop();
        s_Ahead.Clear();
        return own?.Pictures ?? Task.Run(() => new PlacePictures(m_Art, m_Place, scale, window));
    }

    void MakePictures()
    {
        m_Scale = ScaleOf(m_Art, m_Place);
        m_Window = Window;
        (float scale, float window) = (m_Scale, m_Window);
        if (m_Art.DrawsAtOnce)
        {
            Take(KeptPlaces.Get(m_Art, Name, scale, window), scale, window);
            return;
        }
        Task<PlacePictures> painting = Paint(scale, window);
        if (m_Pictures is null && !painting.IsCompleted) Sketch(window);
        painting.ContinueWith(painted => FrameLoop.Post(() => Take(painted.GetAwaiter().GetResult(), scale, window)), TaskScheduler.Default);
    }

    void Sketch(float window) => Task.Run(() =>
    {
        PlacePictures sketch = new(m_Art, m_Place, SketchScale, window);
        FrameLoop.Post(() =>
        {
            if (IsDestroyed || m_Pictures is not null) sketch.Dispose();
            else (m_Pictures, m_IsSketch) = (sketch, true);
        });
    });

    void Take(PlacePictures pictures, float scale, float window)
    {
        if (IsDestroyed || scale != m_Scale || window != m_Window)
        {
            pictures.Dispose();
            return;
        }
        m_Resting.Dispose();
        m_Pictures?.Dispose();
        (m_Pictures, m_IsSketch) = (pictures, false);
    }

    /// <summary>Buildings of the hub: name and the middle of their foot. Known before anything is drawn.</summary>
    public IEnumerable<(string Name, Vector2 Foot)> Buildings => m_Place.Buildings.Select(static b => (b.Part, new Vector2(b.At.X, b.At.Y)));

    BuildingState State(string building)
    {
        if (!m_Buildings.TryGetValue(building, out BuildingState? state)) m_Buildings[building] = state = new BuildingState();
        return state;
    }

    public void SetStage(string building, BuildingStage stage) => (State(building).Stage, State(building).Built) = (stage, 0);

    /// <summary>Shows the building's next stage up to this share of its height, and the present stage above it.</summary>
    public void Build(string building, BuildingStage next, float share) => (State(building).Next, State(building).Built) = (next, share);

    /// <summary>Multiplies a building with a tint and lights it up by 0 to 1: pressed, pointed at, new.</summary>
    public void SetBuildingLook(string building, SKColor tint, float light = 0)
    {
        State(building).Tint = tint;
        State(building).Light = light;
    }

    /// <summary>Stretches a building from its foot upwards; 1, 1 is its normal size.</summary>
    public void SetBuildingStretch(string building, Vector2 stretch) => State(building).Stretch = stretch;

    /// <summary>Whether the building's picture covers this point of the place.</summary>
    public bool Covers(string building, Vector2 point) => Find(building) is { } found && found.Covers(point.X, point.Y, StageOf(building));

    /// <summary>The box around a building, for marks and pop-ups beside it; empty when there is none.</summary>
    public SKRect BuildingBox(string name) => Find(name) is { } found ? PictureOf(found).Box : SKRect.Empty;

    PlaceBuilding? Find(string name)
    {
        foreach (PlaceBuilding building in m_Pictures?.AllBuildings ?? [])
            if (building.Name == name) return building;
        return null;
    }

    BuildingStage StageOf(string building) => m_Buildings.TryGetValue(building, out BuildingState? state) ? state.Stage : BuildingStage.Finished;
    PlacePicture PictureOf(PlaceBuilding building) => building.Picture(StageOf(building.Name));

    protected override void Draw(SKCanvas canvas, float alpha)
    {
        bool isTooSmall = m_Place.Pans ? Window > PlacePictures.Prepared(m_Window) : Window != m_Window;
        if (isTooSmall || ScaleOf(m_Art, m_Place) != m_Scale) MakePictures();
        if (m_Pictures is null) return;
        // The window has grown: until wider pictures are painted, the farthest layer is stretched behind the present ones.
        if (isTooSmall && m_Pictures.Steps is [StillStep farthest, ..]) canvas.DrawImage(farthest.Picture.Image, canvas.LocalClipBounds, s_Linear);
        PlaceStep[]? resting = IsReady && m_Place.Pans && PixelCopy.AlsoInMotion && alpha == 1 ? m_Resting.Steps(m_Pictures, canvas, Pan) : null;
        if (resting is null) Traces.LeaveEverywhere(this);
        else Traces.Leave(this, canvas, canvas.LocalClipBounds, resting.GetHashCode());
        foreach (PlaceStep step in resting ?? m_Pictures.Steps)
        {
            if (resting is not null && step is StillStep seen)
            {
                DrawPixels(canvas, seen.Picture.Image, seen.Picture.Corner);
                continue;
            }
            if (step is RoomStep inside)
            {
                if (m_Rooms.TryGetValue(inside.Name, out Node? room)) room.DrawTree(canvas, alpha);
                continue;
            }
            int saved = canvas.Save();
            canvas.Translate(-Pan.X * step.Depth, -Pan.Y * step.Depth);
            if (step is StillStep still) Draw(canvas, still.Picture, alpha, still.Blend);
            else if (step is MovingStep moving) DrawMoving(canvas, moving, alpha);
            else if (step is LivingStep living) DrawLiving(canvas, living.Things, alpha);
            else if (step is BuildingStep buildings) DrawBuildings(canvas, buildings.Buildings, alpha);
            canvas.RestoreToCount(saved);
        }
        if (m_Pictures.Vignette is not { } vignette) return;
        m_Paint.Color = SKColors.White.Fade(alpha);
        if (resting is not null && m_Resting.Vignette is { } fitting) DrawPixels(canvas, fitting, default);
        else canvas.DrawImage(vignette, canvas.LocalClipBounds, s_Linear, m_Paint);
    }

    /// <summary>Draws the image without scaling it; the corner is in pixels of the window.</summary>
    void DrawPixels(SKCanvas canvas, SKImage image, SKPoint corner)
    {
        int saved = canvas.Save();
        canvas.SetMatrix(SKMatrix.Identity);
        m_Paint.Color = SKColors.White;
        canvas.DrawImage(image, corner, s_Exact, m_Paint);
        canvas.RestoreToCount(saved);
    }

    void Draw(SKCanvas canvas, PlacePicture picture, float alpha, SKBlendMode blend = SKBlendMode.SrcOver)
    {
        m_Paint.Color = SKColors.White.Fade(alpha);
        m_Paint.BlendMode = blend;
        if (m_Place.Pans && !PixelCopy.AlsoInMotion) canvas.DrawImage(picture.Image, picture.Box, s_Linear, m_Paint);
        else PixelCopy.Draw(canvas, picture.Image, picture.Corner, picture.Scale, m_Paint);
        m_Paint.BlendMode = SKBlendMode.SrcOver;
    }

    void DrawMoving(SKCanvas canvas, MovingStep step, float alpha)
    {
        PlaceMove move = step.Look.Move!;
        float time = PixelCopy.AlsoInMotion ? move.Calm(m_Time) : m_Time;
        SKRect seen = SKRect.Inflate(canvas.LocalClipBounds, 300, 300);
        foreach ((PlaceProp prop, PlacePicture picture) in step.Things)
        {
            SKPoint at = move.Place(prop.At, time, m_Place.Width);
            if (prop.Range != default) at.Y = move.Height(at.Y, time, prop.Range.X, prop.Range.Y);
            if (!seen.Contains(at)) continue;
            int saved = canvas.Save();
            canvas.Translate(at);
            canvas.Scale(prop.Mirrored ? -prop.Scale : prop.Scale, prop.Scale);
            move.Bend(canvas, prop.At.X, time);
            float seenAlpha = alpha * step.Look.Alpha * move.Brightness(prop.At.X, time);
            Traces.Leave(picture, canvas, picture.Box, seenAlpha.GetHashCode());
            Draw(canvas, picture, seenAlpha);
            canvas.RestoreToCount(saved);
        }
    }

    void DrawLiving(SKCanvas canvas, Living[] things, float alpha)
    {
        foreach (Living thing in things)
        {
            PlacePicture picture = thing.At(m_Time);
            if (!canvas.LocalClipBounds.IntersectsWith(picture.Box)) continue;
            Traces.Leave(thing, canvas, picture.Box, HashCode.Combine(picture.Image, m_Paint.ColorFilter));
            Draw(canvas, picture, alpha);
        }
    }

    void DrawBuildings(SKCanvas canvas, PlaceBuilding[] buildings, float alpha)
    {
        foreach (PlaceBuilding building in buildings)
        {
            m_Paint.ColorFilter = m_Buildings.TryGetValue(building.Name, out BuildingState? state)
                ? m_Art.Tints.Of(state.Tint, SKColors.White, state.Light) : null;
            PlacePicture picture = PictureOf(building);
            int saved = canvas.Save();
            if (state is not null && state.Stretch != Vector2.One) canvas.Scale(state.Stretch.X, state.Stretch.Y, building.Foot.X, building.Foot.Y);
            if (state is { Built: > 0 }) DrawHalfBuilt(canvas, picture, building.Picture(state.Next), state.Built, alpha);
            else
            {
                Traces.Leave(building, canvas, picture.Box, HashCode.Combine(picture.Image, m_Paint.ColorFilter));
                Draw(canvas, picture, alpha);
            }
            DrawLiving(canvas, building.LivingAt(StageOf(building.Name)), alpha);
            canvas.RestoreToCount(saved);
        }
        m_Paint.ColorFilter = null;
    }

    void DrawHalfBuilt(SKCanvas canvas, PlacePicture old, PlacePicture next, float share, float alpha)
    {
        Traces.Leave(next, canvas, SKRect.Union(old.Box, next.Box), HashCode.Combine(share, m_Paint.ColorFilter));
        SKRect above = SKRect.Union(old.Box, next.Box), below = above;
        above.Bottom = below.Top = next.Box.Bottom - share * next.Box.Height;
        DrawWithin(above, old);
        DrawWithin(below, next);

        void DrawWithin(SKRect part, PlacePicture picture)
        {
            int saved = canvas.Save();
            canvas.ClipRect(part);
            Draw(canvas, picture, alpha);
            canvas.RestoreToCount(saved);
        }
    }

    /// <summary>Rooms are drawn between the layers; all other children are drawn here, in front of all layers.</summary>
    protected override void DrawChildren(SKCanvas canvas, float alpha)
    {
        for (int i = 0; i < ChildrenAsDrawn.Count; i++)
            if (!m_Rooms.ContainsValue(ChildrenAsDrawn[i])) ChildrenAsDrawn[i].DrawTree(canvas, alpha);
    }

    protected override void OnDestroyed()
    {
        m_Resting.Dispose();
        m_Pictures?.Dispose();
        m_Pictures = null;
        m_Paint.Dispose();
    }
}
