using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Which people hits which one harder.</summary>
[ScreenName("RaceWeaknessHint")]
public sealed class RaceWeaknessHintDialog : BaseDialog
{
    protected override void InitDialog()
    {
        base.InitDialog();
        m_CloseButton?.Tutorial = "races.close";
    }
}
