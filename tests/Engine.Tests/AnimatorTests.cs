using System.Numerics;
using Tyrmoria.Core;

namespace Tyrmoria.Engine.Tests;

public class AnimatorTests : IDisposable
{
    readonly List<string> m_Faults = [];
    readonly OffscreenHost m_Host = new();

    public AnimatorTests() => Log.Written += Hear;

    public void Dispose()
    {
        Log.Written -= Hear;
        FrameLoop.Reset();
        m_Host.Dispose();
    }

    void Hear(LogLevel level, string text)
    {
        if (level >= LogLevel.Warning) m_Faults.Add(text);
    }

    [Fact]
    public void A_chest_follows_its_parameters_and_says_when_a_state_has_ended()
    {
        Node root = new("model"), chest = new("chest", root) { Position = new(5, 7) };
        _ = new Node("glow", root);
        Animator animator = root.Add(new Animator("chest"));
        Assert.Equal("idle", animator.State);
        animator.SetFloat("cycle_offset", 0.5f);
        animator.Play("idle");
        Assert.Equal(1.03f, chest.Scale.Y, 3);

        animator.SetBool("ready", true);
        m_Host.Run(0.3);
        Assert.Equal("ready", animator.State);
        Assert.True(chest.Position.Y < 0);

        animator.SetBool("ready", false);
        animator.SetBool("open", true);
        m_Host.Run(1);
        Assert.False(animator.HasEnded("open"));
        animator.Speed = 0;
        m_Host.Run(3);
        Assert.False(animator.HasEnded("open"));
        animator.Speed = 1;
        m_Host.Run(1);
        Assert.True(animator.HasEnded("open"));
        Assert.Equal(new Vector2(5, 7), chest.Position);

        animator.SetBool("open", false);
        animator.Play("card");
        Assert.False(animator.HasEnded("card"));
        animator.Play("card", 1);
        Assert.True(animator.HasEnded("card"));
        Assert.True(animator.HasEnded("no such state"));
        Assert.Empty(m_Faults);
    }

    [Fact]
    public void Every_animator_file_can_be_read_and_a_missing_one_stands_still()
    {
        foreach (string file in ContentFolder.Files("art/animators", "*.json")) _ = new Animator(Path.GetFileNameWithoutExtension(file));
        Assert.Empty(m_Faults);
        Animator missing = new Node().Add(new Animator("missing"));
        m_Host.Run(0.1);
        Assert.Equal("", missing.State);
        Assert.Contains("art/animators/missing.json", Assert.Single(m_Faults));
    }
}
