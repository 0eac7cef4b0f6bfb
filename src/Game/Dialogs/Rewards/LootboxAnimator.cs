namespace Tyrmoria.Game;

/// <summary>A chest that waits, trembles while it unlocks, hops when it can be opened, and throws out what is in it.</summary>
public sealed class LootboxAnimator : BehaviourOn<Widget>
{
    const float Size = 300, Light = 1.5f, BurstsOpenAfter = 0.9f;

    /// <summary>The picture of a chest with its lid open has the same name with this ending.</summary>
    const string OpenEnding = "_open";

    static readonly string[] s_Params = ["ready", "unlock", "open"];

    Icon? m_Chest;
    EffectView? m_Treasure;

    protected override void OnCreated() => _ = Chest;

    /// <summary>Created on first use, because a dialog may set it up before it is shown.</summary>
    Icon Chest
    {
        get
        {
            if (m_Chest is not null) return m_Chest;
            _ = new LightSpot("glow", Home) { Side = Size * Light, At = Edges.Centre };
            m_Chest = new Icon("chest", Home) { Side = Size, At = Edges.Centre, Drawing = "i_chest" };
            m_Treasure = new EffectView("treasure", Home) { Effect = "reward", At = Edges.Centre };
            return m_Chest;
        }
    }

    Animator Moves
    {
        get
        {
            _ = Chest;
            return field ??= Home.Add(new Animator("chest") { RealTime = true });
        }
    }

    public void Show(LootboxData lootbox)
    {
        Chest.Drawing = ResourcesHelper.GetSprite(lootbox.GetIconPath()) ?? "i_chest";
        SetIdle(applyCycleOffset: false);
    }

    /// <param name="applyCycleOffset">starts at a random point of the movement, so that several chests side by side don't move together</param>
    public void SetIdle(bool applyCycleOffset)
    {
        Set(null);
        Moves.SetFloat("cycle_offset", applyCycleOffset ? Random.Shared.NextSingle() : 0);
        Moves.Play("idle");
    }

    public void SetOpening() => Set("unlock");
    public void SetOpened() => Set("ready");

    public void SetUnboxing()
    {
        Set("open");
        new Sequence().AppendInterval(BurstsOpenAfter).AppendCallback(Burst).InRealTime().OwnedBy(Home);
        SoundController.Instance?.PlaySound("Sounds/UI/Lootbox/lootbox_open");
    }

    void Burst()
    {
        LiftLid();
        m_Treasure?.Play();
    }

    void LiftLid()
    {
        string open = $"{Chest.Drawing}{OpenEnding}";
        if (ArtLibrary.Shared.HasIcon(open)) Chest.Drawing = open;
    }

    void Set(string? parameter)
    {
        foreach (string one in s_Params) Moves.SetBool(one, one == parameter);
    }

    public void PlayCardAnimation() => Moves.Play("card");
    public void SetCardAnimationCompleted() => Moves.Play("card", 1);
    public void SetUnboxingAnimationFinished()
    {
        LiftLid();
        Moves.Play("open", 1);
    }

    public bool IsFinishedUnboxingAnim() => Moves.HasEnded("open");
    public bool IsFinishedCardAnim() => Moves.HasEnded("card");
}
