namespace Tyrmoria.Engine;

static class Spreads
{
    /// <summary>The start of a line's first widget and the gap between all of them, when this much room is left.</summary>
    public static (float Start, float Gap) Start(Spread spread, float start, float left, float gap, int count)
    {
        float free = left - gap * Math.Max(0, count - 1);
        return spread switch
        {
            Spread.Centre => (start + free / 2, gap),
            Spread.End => (start + free, gap),
            Spread.Between when count > 1 => (start, gap + MathF.Max(0, free) / (count - 1)),
            _ => (start, gap),
        };
    }

    /// <summary>Position and size of a widget across the line.</summary>
    public static (float Start, float Size) Across(Align align, float start, float room, float size)
    {
        if (align == Align.Fill) return (start, room);
        size = MathF.Min(size, room);
        return (start + (align == Align.Centre ? (room - size) / 2 : align == Align.End ? room - size : 0), size);
    }
}
