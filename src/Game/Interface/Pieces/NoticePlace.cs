using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// Finds the place where a notice covers nothing that the player may be about to press, and as little text as possible: near the middle of the upper edge if
/// there is room, on most pages between the title and the counters.
/// </summary>
static class NoticePlace
{
    /// <summary>A long text is broken into more lines where only a narrow place is free.</summary>
    static readonly float[] s_Widths = [900, 700, 560, 460, 400, 340];

    const float Rim = 8, Step = 8, Gap = 14;

    /// <summary>
    /// The costs for each unit of distance from the middle of the upper edge, and for each square unit of buttons and of text that is covered.
    /// </summary>
    const float FarCosts = 10, PressCosts = 50, TextCosts = 5;

    /// <summary>Finds the best place, and also sets the width of the notice.</summary>
    public static Vector2 Find(Widget notice, Label text, Widget sheet)
    {
        InSight seen = InSight.Now(without: sheet);
        (float least, float width, Vector2 place) = (float.PositiveInfinity, s_Widths[0], default);
        Vector2 before = default;
        foreach (float most in s_Widths)
        {
            notice.MaxWidth = most;
            notice.LayoutNow();
            if (notice.Size == before || (text.IsCut && least < float.PositiveInfinity)) continue;
            before = notice.Size;
            Look(before, most);
        }
        notice.MaxWidth = width;
        notice.LayoutNow();
        return place;

        void Look(Vector2 size, float most)
        {
            Vector2 free = Interface.Size - size - new Vector2(Rim * 2);
            for (float y = 0; y <= free.Y; y += Step)
                for (float aside = 0; aside <= free.X / 2; aside += Step)
                {
                    // What is farther away than the best place can't be better.
                    if ((y + aside) * FarCosts >= least) break;
                    Try(new(Rim + free.X / 2 - aside, Rim + y), y + aside);
                    Try(new(Rim + free.X / 2 + aside, Rim + y), y + aside);
                }

            void Try(Vector2 at, float way)
            {
                (float presses, float texts) = seen.Under(SKRect.Create(at.X - Gap, at.Y, size.X + Gap * 2, size.Y));
                float costs = way * FarCosts + presses * PressCosts + texts * TextCosts;
                if (costs < least) (least, width, place) = (costs, most, at);
            }
        }
    }
}
