namespace Tyrmoria.Game;

/// <summary>A tab of a dialog. <see cref="TabViews"/> says which one is selected.</summary>
public class DialogTab : BehaviourOn<Tab>
{
    public void SetSelected(bool selected) => Home.Selected = selected;

    /// <summary>A locked tab can still be pressed: then the dialog says what unlocks it.</summary>
    public void SetLocked(bool isLocked) => Home.Icon = isLocked ? "i_lock" : null;
}

/// <summary>A tab whose text may change while the dialog is open.</summary>
public sealed class DialogTextTab : DialogTab
{
    public void SetLocalizationKey(string term) => Home.Text = Localization.Get(term);
}
