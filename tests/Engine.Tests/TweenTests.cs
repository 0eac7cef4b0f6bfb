/*
 * Drives tweens and sequences by hand through FrameLoop.Tick and checks positions, alpha values
 * and the order of callbacks. Every test moves or fades m_Node, and callbacks made by Call write
 * their names into m_Calls. Time passes only through Frames, whose first frame after a tween is
 * made merely starts it; that is why many counts are written as 1 + n. The frame loop is static,
 * so Dispose resets it after each test.
 */
using System.Collections;
using System.Numerics;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public class TweenTests : IDisposable
{
    readonly Node m_Node = new("moved");
    readonly List<string> m_Calls = [];

    public void Dispose() => FrameLoop.Reset();

    /// <summary>Frames of a tenth of a second; the first one only starts what was made before it.</summary>
    static void Frames(int count)
    {
        for (int i = 0; i < count; i++) FrameLoop.Tick(0.1);
    }

    /// <summary>
    /// The name is recorded when the returned action runs, not when Call is evaluated while the
    /// sequence is being built.
    /// </summary>
    Action Call(string name) => () => m_Calls.Add(name);

    [Fact]
    public void A_sequence_plays_its_parts_where_they_were_put()
    {
        // The parts lie at these times: "first" at 0, the move from 0 to 0.5, the fade from 0.2 to
        // 0.4 because its delay counts from the start of the move it joins, a gap until 0.7, and
        // the way back until 1.2. The inserted callback sits at 0.3 whatever was appended before
        // it.
        Sequence sequence = new Sequence()
            .AppendCallback(Call("first"))
            .Append(m_Node.MoveTo(new(10, 0), 0.5f).OnEnd(Call("there")))
            .Join(m_Node.FadeTo(0, 0.2f).After(0.2f))
            .AppendInterval(0.2f)
            .Append(m_Node.MoveTo(new(0, 0), 0.5f))
            .InsertCallback(0.3f, Call("on the way"))
            .OnEnd(Call("end"));
        // One frame to start and two to run give 0.2 s: the move has done 4 of its 10 units and
        // the fade is just about to begin.
        Frames(1 + 2);
        Assert.Equal(4, m_Node.Position.X, 3);
        Assert.Equal(1, m_Node.Alpha);
        Frames(1);
        Assert.Equal(0.5f, m_Node.Alpha, 3);
        // Now at 0.6 s, inside the gap, so the node rests at 10 and three callbacks have run.
        Frames(3);
        Assert.Equal(10, m_Node.Position.X, 3);
        Assert.Equal(["first", "on the way", "there"], m_Calls);
        // Six more frames reach 1.2 s, the exact end of the sequence.
        Frames(6);
        Assert.Equal(0, m_Node.Position.X, 3);
        Assert.Equal("end", m_Calls[^1]);
        Assert.True(sequence.IsOver);
    }

    [Fact]
    public void Back_and_forth_repeats_every_part_and_every_call()
    {
        // One way takes 0.4 s, or four frames of 5 units each; the thirteen frames below show the
        // start, then there, back and there again.
        Sequence sequence = new Sequence()
            .Append(m_Node.MoveTo(new(10, 0), 0.2f))
            .AppendCallback(Call("turn"))
            .Append(m_Node.MoveTo(new(10, 10), 0.2f))
            .Endless();
        List<Vector2> places = [];
        for (int i = 0; i <= 12; i++)
        {
            Frames(1);
            // Rounding removes the small float errors, so that whole vectors can be compared.
            places.Add(new(MathF.Round(m_Node.Position.X), MathF.Round(m_Node.Position.Y)));
        }
        Assert.Equal([new(0, 0), new(5, 0), new(10, 0), new(10, 5), new(10, 10), new(10, 5),
            new(10, 0), new(5, 0), new(0, 0), new(5, 0), new(10, 0), new(10, 5), new(10, 10)], places);
        // The node stands at (10, 0) in three of these frames, yet only two calls are expected.
        Assert.Equal(["turn", "turn"], m_Calls);
        // An endless sequence does not run out, but Complete still has to end it.
        sequence.Complete();
        Assert.True(sequence.IsOver);
    }

    /// <summary>
    /// Whatever ends a tween must also release a routine that waits for its Ended. The moves last
    /// 100 s, far longer than the four frames of each case, so none can finish just by running out.
    /// </summary>
    [Fact]
    public void Nobody_waits_for_ever()
    {
        (string How, Func<Tween> Make, Action<Tween> Do)[] cases =
        [
            ("empty", () => new Sequence(), _ => { }),
            ("killed", () => m_Node.MoveTo(new(1, 1), 100), tween => tween.Kill()),
            ("killed by its own start", () => { Tween tween = m_Node.MoveTo(new(1, 1), 100); return tween.OnStart(tween.Kill); }, _ => { }),
            ("completed by its own start", () => { Tween tween = m_Node.MoveTo(new(1, 1), 100); return tween.OnStart(tween.Complete); }, _ => { }),
            ("killed by its id", () => m_Node.MoveTo(new(1, 1), 100).WithId("a"), _ => Tweens.Kill("a")),
            ("completed", () => m_Node.MoveTo(new(1, 1), 100), tween => tween.Complete()),
            ("failing", () => m_Node.MoveTo(new(1, 1), 100).OnStart(() => throw new InvalidOperationException("on purpose")), _ => { }),
            ("its sequence was killed",
                () => { Tween part = m_Node.MoveTo(new(1, 1), 100); new Sequence().Append(part).WithId("b"); return part; }, _ => Tweens.Kill("b")),
            ("its object is gone", () => m_Node.MoveTo(new(1, 1), 100), _ => m_Node.DestroyNow()),
        ];
        // The order of the cases matters: the last one destroys m_Node, which the others still
        // need.
        foreach ((string how, Func<Tween> make, Action<Tween> act) in cases)
        {
            Tween tween = make();
            Routine routine = Routines.Start(WaitFor(tween, how));
            Frames(2);
            act(tween);
            Frames(2);
            Assert.False(routine.IsRunning, how);
        }
        // Shows that each routine got past its yield, once and in order, rather than merely being
        // stopped.
        Assert.Equal(cases.Select(c => c.How), m_Calls);
    }

    IEnumerator WaitFor(Tween tween, string how)
    {
        yield return tween.Ended;
        m_Calls.Add(how);
    }

    [Fact]
    public void Complete_jumps_to_the_end_and_pause_stands_still()
    {
        Tween tween = m_Node.MoveTo(new(10, 0), 1).OnEnd(Call("end")).WithId("move");
        Frames(1 + 5);
        tween.Pause();
        Frames(20);
        Assert.Equal(5, m_Node.Position.X, 3);
        // No frame runs between this call and the checks, so the jump to the end and the end
        // callback must happen inside Complete.
        Tweens.Complete("move");
        Assert.Equal(10, m_Node.Position.X, 3);
        Assert.Equal(["end"], m_Calls);
        Assert.False(Tweens.IsRunning("move"));

        m_Node.FadeTo(0, 1).InRealTime();
        // With game time at a standstill, only real time can bring the alpha down to a half.
        GameTime.TimeScale = 0;
        Frames(1 + 5);
        Assert.Equal(0.5f, m_Node.Alpha, 3);
    }

    [Fact]
    public void Every_ease_leads_from_the_start_to_the_end_and_halves_mirror_each_other()
    {
        foreach (Ease ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0, ease.At(0), 4);
            Assert.Equal(1, ease.At(1), 4);
            // "InOut" also starts with "In" and has to be left out here; its curve is checked as
            // the partner of the plain "In" one.
            if (!ease.ToString().StartsWith("In") || ease.ToString().StartsWith("InOut")) continue;
            Ease slowing = Enum.Parse<Ease>(ease.ToString().Replace("In", "Out")), both = Enum.Parse<Ease>(ease.ToString().Replace("In", "InOut"));
            // If the ease squares its input, In gives 0.09 at 0.3, so Out must give 0.91 at 0.7.
            Assert.Equal(1 - ease.At(0.3f), slowing.At(0.7f), 4);
            Assert.Equal(0.5f, both.At(0.5f), 4);
            Assert.Equal(1 - both.At(0.2f), both.At(0.8f), 4);
        }
    }

    [Fact]
    public void Running_tweens_allocate_nothing()
    {
        for (int i = 0; i < 50; i++) new Sequence().Append(m_Node.MoveTo(new(10, 0), 0.3f)).Append(m_Node.MoveTo(default, 0.3f)).Endless(false);
        // These frames let the sequences start and go through several rounds of 0.6 s, so that
        // one-time allocations are over before the count begins.
        Frames(20);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Frames(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
