namespace Tyrmoria.Game;

/// <summary>Where stones break and heroes wake.</summary>
[ScreenName("MageTower")]
public sealed class MageTowerDialog : BaseDialog
{
    [FromLayout] SoulStoneView m_SoulStoneView = null!;

    string? m_TargetMaterialId;

    /// <param name="what">the material of a stone that is chosen at once, or none</param>
    protected internal override void Open(object? what)
    {
        m_TargetMaterialId = what as string;
        Show();
    }

    protected override void OnShow()
    {
        base.OnShow();
        m_SoulStoneView.UpdateView(m_TargetMaterialId);
        m_TargetMaterialId = null;
    }

    protected internal override void Renew() => m_SoulStoneView.Refresh();

    void OnClickInfo() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.MageTower);
}
