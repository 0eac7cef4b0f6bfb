using Tyrmoria.Balance;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A chest that waits, trembles while it unlocks, hops when it can be opened, and throws out what is in it.</summary>
public sealed class LootboxAnimator : BehaviourOn<Widget>
{
    const float Size = 300, Light = 1.5f, BurstsOpenAfter = 0.9f;

    static readonly string[] s_Params = ["ready", "unlock", "open"];

    Icon m_Chest = null!;
    Animator m_Animator = null!;
    EffectView m_Treasure = null!;

    protected override void OnCreated()
    {
        _ = new LightSpot("glow", Home) { Side = Size * Light, At = Edges.Centre };
        m_Chest = new Icon("chest", Home) { Side = Size, At = Edges.Centre, Drawing = "i_chest" };
        m_Treasure = new EffectView("treasure", Home) { Effect = "reward", At = Edges.Centre };
        m_Animator = Home.Add(new Animator("chest") { RealTime = true });
    }

    public void Show(LootboxData lootbox)
    {
        m_Chest.Drawing = ResourcesHelper.GetSprite(lootbox.GetIconPath()) ?? "i_chest";
        SetIdle(applyCycleOffset: false);
    }

    /// <param name="applyCycleOffset">several chests side by side don't breathe together</param>
    public void SetIdle(bool applyCycleOffset)
    {
        Set(null);
        m_Animator.SetFloat("cycle_offset", applyCycleOffset ? Random.Shared.NextSingle() : 0);
        m_Animator.Play("idle");
    }

    public void SetOpening() => Set("unlock");
    public void SetOpened() => Set("ready");

    public void SetUnboxing()
    {
        Set("open");
        new Sequence().AppendInterval(BurstsOpenAfter).AppendCallback(m_Treasure.Play).InRealTime().OwnedBy(Home);
        SoundController.Instance?.PlaySound("Sounds/UI/Lootbox/lootbox_open");
    }

    void Set(string? parameter)
    {
        foreach (string one in s_Params) m_Animator.SetBool(one, one == parameter);
    }

    public void PlayCardAnimation() => m_Animator.Play("card");
    public void SetCardAnimationCompleted() => m_Animator.Play("card", 1);
    public void SetUnboxingAnimationFinished() => m_Animator.Play("open", 1);
    public bool IsFinishedUnboxingAnim() => m_Animator.HasEnded("open");
    public bool IsFinishedCardAnim() => m_Animator.HasEnded("card");
}
