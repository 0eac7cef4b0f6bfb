/*
 * Holds one hero picked for release and reports clicks on a filled slot through a static event. It
 * doesn't empty itself on a click: the listener has to call ResetItem.
 */
namespace Tyrmoria.Game;

/// <summary>A slot for a hero who is to be released.</summary>
public sealed class UnitDecomposeItem : BehaviourOn<Widget>
{
    public static DialogEvent<UnitDecomposeItem> OnItemClicked { get; } = new();

    [FromLayout] BaseUnitPortrait m_UnitPortrait = null!;
    [FromLayout] Widget m_CancelButton = null!;
    [FromLayout] EffectView m_DecomposeFX = null!;

    public UnitInfo? Unit { get; private set; }

    protected override void OnCreated() => m_UnitPortrait.IsOnDark = true;
    protected override void OnEnabled() => m_DecomposeFX.Stop();

    public void SetUnit(UnitInfo hero)
    {
        Unit = hero;
        m_UnitPortrait.Setup(hero);
        m_CancelButton.SetActive(true);
    }

    public void ResetItem()
    {
        Unit = null;
        m_UnitPortrait.Setup(null);
        m_CancelButton.SetActive(false);
    }

    public void PlayDecomposeFX()
    {
        m_CancelButton.SetActive(false);
        // Clears only the picture. Unit keeps its hero, so the slot still counts as taken until
        // ResetItem runs.
        m_UnitPortrait.Setup(null);
        m_DecomposeFX.Play();
    }

    void OnClickItem()
    {
        if (Unit is not null) OnItemClicked.Raise(this, this);
    }
}
