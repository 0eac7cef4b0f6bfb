namespace Tyrmoria.Game;

/// <summary>A unit in the endless fight. The player's heroes never fall. An enemy falls after three blows and rises again.</summary>
sealed class IdleUnit
{
    const int MaxHealth = 3;
    const string Idle = "idle", Death = "death";

    /// <summary>Only melee attacks, because the units stand too close to shoot.</summary>
    static readonly string[] s_Attacks = ["attack_melee", "attack_melee1"];

    readonly Figure m_Figure;
    readonly bool m_IsPlayer;
    readonly string[] m_AttackAnimations;
    IdleUnit? m_Opponent;
    int m_Health = MaxHealth;
    float m_ActionDelay = float.PositiveInfinity;

    /// <summary>The attack whose blow hasn't landed yet.</summary>
    ClipEntry? m_Blow;

    public IdleUnit(Figure figure, bool isPlayer)
    {
        (m_Figure, m_IsPlayer) = (figure, isPlayer);
        m_AttackAnimations = [.. s_Attacks.Where(figure.HasClip)];
        figure.Completed += clip => OnCompleted(clip.Name);
    }

    public void Begin(IdleUnit opponent)
    {
        m_Opponent = opponent;
        m_Figure.Play(Idle, loop: true);
        WaitForBlow();
    }

    void WaitForBlow()
    {
        if (m_AttackAnimations.Length > 0) m_ActionDelay = 0.5f + Random.Shared.NextSingle();
    }

    public void Update(float seconds)
    {
        if (m_Blow is { } blow && blow.Time >= m_Figure.ClipHit(blow.Name))
        {
            m_Blow = null;
            m_Opponent!.Hit();
        }
        if ((m_ActionDelay -= seconds) > 0) return;
        m_ActionDelay = float.PositiveInfinity;
        if (m_Health <= 0) Rise();
        else if (m_Opponent!.m_Health > 0) Attack();
    }

    /// <summary>Enemies attack as well, but their blows do no harm.</summary>
    void Attack()
    {
        ClipEntry attack = m_Figure.Play(m_AttackAnimations[Random.Shared.Next(m_AttackAnimations.Length)]);
        if (m_IsPlayer) m_Blow = attack;
    }

    void Rise()
    {
        m_Health = MaxHealth;
        m_Figure.Play(Idle, loop: true);
        WaitForBlow();
        m_Opponent!.WaitForBlow();
    }

    void Hit()
    {
        if (--m_Health != 0) return;
        // Cancels its own next attack. Otherwise the delay would end during the fall, and the enemy would rise too early.
        m_ActionDelay = float.PositiveInfinity;
        m_Figure.Play(Death);
    }

    void OnCompleted(string clip)
    {
        if (clip == Death) m_ActionDelay = 0.5f + Random.Shared.NextSingle() / 2;
        else if (m_AttackAnimations.Contains(clip))
        {
            m_Figure.Play(Idle, loop: true);
            WaitForBlow();
        }
    }
}
