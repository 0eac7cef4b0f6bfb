/*
 * Plays by chance: each Act reads what is on the screen, picks one deed, sends it through Finger
 * and then lets the game run for a moment. A lesson's hand comes first, then a focused text field,
 * then a roll that mostly presses something found by Reach. The witness is told of a deed before
 * it is done. Every chance comes from the Random handed in, which the caller may share, so one
 * more roll, or another order of them, changes the rest of a seeded run.
 */
using System.Numerics;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>
/// A simulated player who does what the lesson's hand shows, and otherwise anything that can be done, preferably what hasn't been pressed yet. This player
/// knows no screen, so that new ones take part by themselves.
/// </summary>
sealed class EyelessPlayer(WindowlessGame m_Game, Witness m_Witness, Random m_Dice)
{
    static readonly string[] s_Nonsense =
    [
        "Rosie", "", "   ", "0", "-1", "99999999999999999999", "<color=red>x", "{0}{1}",
        "'; drop table players; --", "Ünter Größe", "日本語", "👑👑", "%s%n", new('W', 300), "\t", "\u202Eabc"
    ];
    static readonly (int Width, int Height)[] s_Windows = [(320, 180), (480, 270), (480, 200), (240, 180), (160, 200), (700, 180)];

    /// <summary>
    /// The least liking of a Go button. A new one has 3, after two presses it has 1, and there it
    /// stays, equal to an ordinary thing that was never pressed.
    /// </summary>
    const double MainMatter = 1;

    readonly Finger m_Finger = new(m_Game);
    /// <summary>
    /// Counts by Reach.NameOf, and outlives a restart of the game. The impatient second press is
    /// missing here, though Presses includes it.
    /// </summary>
    readonly Dictionary<string, int> m_Pressed = [];

    public int Presses { get; private set; }

    /// <summary>Does one thing, and waits for a moment to see what happens.</summary>
    public void Act()
    {
        Reach reach = new();
        m_Witness.Look(reach);
        if (TutorialPage.Instance.Pointed is ({ } from, var to) && m_Dice.Next(10) > 0) Follow(Reach.Middle(from), to is { } area ? Reach.Middle(area) : null);
        else if (TextField.Focused is { Interactable: true } && m_Dice.Next(3) > 0) Type();
        else
            switch (m_Dice.Next(100))
            {
                case < 5: Press("somewhere", Anywhere()); break;
                case < 9: Drag(Choose(reach) is { } thing ? thing.At : Anywhere(), Anywhere()); break;
                case < 14: Turn(Anywhere()); break;
                case < 17: Leave(); break;
                // If the inner roll fails, 17 falls through to the default, so only about one in
                // 400 of these rolls resizes.
                case 17 when m_Dice.Next(4) == 0: Resize(); break;
                default: PressSomething(reach); break;
            }
        m_Game.Run(m_Dice.Next(8) == 0 ? m_Dice.NextDouble() * 4 : m_Dice.NextDouble() * 0.5);
    }

    void Follow(Vector2 from, Vector2? to)
    {
        if (to is { } end) Drag(from, end);
        else Press("what the hand shows", from);
    }

    void PressSomething(Reach reach)
    {
        if (Choose(reach) is not var (name, at)) return;
        m_Pressed[name] = m_Pressed.GetValueOrDefault(name) + 1;
        Press(name, at);
        // Sometimes the player is impatient and presses twice.
        if (m_Dice.Next(12) == 0) Press(name + " once more", at);
    }

    void Press(string what, Vector2 at)
    {
        m_Witness.Remember($"presses {what} at {at.X:0}, {at.Y:0}");
        Presses++;
        m_Finger.Press(at, m_Dice.Next(15) == 0 ? m_Dice.NextDouble() * 2 : 0);
    }

    /// <summary>Prefers things that were pressed less often, and highlighted buttons.</summary>
    (string Name, Vector2 At)? Choose(Reach reach)
    {
        PriorityQueue<SceneObject, double> wishes = new();
        foreach (SceneObject thing in reach.Things)
        {
            double liking = 1 / (1.0 + m_Pressed.GetValueOrDefault(Reach.NameOf(thing)));
            // Buttons for fights, claims and levels stay attractive, however often they were pressed.
            if (thing is Button { Style: ButtonStyle.Go }) liking = Math.Max(liking * 3, MainMatter);
            else if (thing is Button { Style: ButtonStyle.Danger } or DialogBackShadow) liking /= 3;
            // Draws a waiting time that is shorter on average for greater liking, and the shortest
            // leaves the queue first. So the chance to be first is proportional to liking: a thing
            // pressed three times has 1/4, and beats a new one with 1 in one of five draws. 1 -
            // NextDouble() is never 0, which keeps the logarithm finite.
            wishes.Enqueue(thing, Math.Log(1 - m_Dice.NextDouble()) / -liking);
        }
        // Things that are covered or forbidden have no place, and the next in the queue gets its
        // turn.
        while (wishes.TryDequeue(out SceneObject? thing, out _))
            if (Reach.PlaceOf(thing) is { } at) return (Reach.NameOf(thing), at);
        return null;
    }

    void Drag(Vector2 from, Vector2 to)
    {
        m_Witness.Remember($"drags from {from.X:0}, {from.Y:0} to {to.X:0}, {to.Y:0}");
        m_Finger.Drag(from, to);
    }

    void Turn(Vector2 at)
    {
        m_Witness.Remember($"turns the wheel at {at.X:0}, {at.Y:0}");
        // The upper bound is exclusive, so the wheel turns by -6 to 6, and 0 is possible.
        m_Finger.Turn(at, m_Dice.Next(-6, 7));
    }

    public void Leave()
    {
        m_Witness.Remember("presses Esc");
        m_Finger.Key(Key.Escape);
    }

    void Type()
    {
        string text = s_Nonsense[m_Dice.Next(s_Nonsense.Length)];
        m_Witness.Remember($"types '{text}'");
        m_Finger.Type(text);
        if (m_Dice.Next(2) == 0) m_Finger.Key(m_Dice.Next(2) == 0 ? Key.Enter : Key.Backspace);
    }

    void Resize()
    {
        (int width, int height) = s_Windows[m_Dice.Next(s_Windows.Length)];
        m_Witness.Remember($"makes the window {width} x {height}");
        Screen.Resize(width, height);
    }

    Vector2 Anywhere() => new Vector2(m_Dice.NextSingle(), m_Dice.NextSingle()) * Interface.Size;
}
