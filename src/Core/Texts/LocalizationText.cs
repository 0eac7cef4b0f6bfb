namespace Tyrmoria.Core;

/// <summary>Gives the text field that it lives on the text of a fixed term, once.</summary>
public sealed class LocalizationText : Behaviour
{
    public string Term { get; set; } = "";

    protected internal override void Start()
    {
        if ((Object as ITextField ?? Get<ITextField>()) is { } field) field.Text = Localization.Get(Term);
    }
}
