namespace Tyrmoria.Engine;

/// <summary>
/// Cache for tests and tools that draw single frames: they open the same few
/// places again and again, so the places used last are not painted anew.
/// </summary>
static class KeptPlaces
{
    const long Room = 40 << 20;

    readonly record struct Key(ArtLibrary Art, string Place, float Scale, float Window);

    /// <summary>In the order of their last use, the most recent one at the end.</summary>
    static readonly List<(Key Key, PlacePictures Pictures)> s_Kept = [];

    public static PlacePictures Get(ArtLibrary art, string place, float scale, float window)
    {
        Key key = new(art, place, scale, window);
        int known = s_Kept.FindIndex(kept => kept.Key == key);
        PlacePictures pictures = known >= 0 ? s_Kept[known].Pictures : new(art, art.Place(place), scale, window);
        if (known >= 0) s_Kept.RemoveAt(known);
        s_Kept.Add((key, pictures));
        while (s_Kept.Count > 1 && s_Kept.Sum(static kept => kept.Pictures.Bytes) > Room)
        {
            s_Kept[0].Pictures.Dispose();
            s_Kept.RemoveAt(0);
        }
        return pictures.Share();
    }
}
