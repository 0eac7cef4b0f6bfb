namespace Tyrmoria.Game;

/// <summary>The dialog in which the player breaks soul stones to get heroes.</summary>
[ScreenName("MageTower")]
public sealed class MageTowerDialog : BaseDialog
{
    [FromLayout] SoulStoneView m_SoulStoneView = null!;

    string? m_TargetMaterialId;

    /// <param name="what">the material id of the stone that is selected first, or null</param>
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
