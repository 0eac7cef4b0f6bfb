namespace Tyrmoria.Core;

/// <summary>Shows the text of a fixed term in the text field that it belongs to. The text is set only once.</summary>
public sealed class LocalizationText : Behaviour
{
    public string Term { get; set; } = "";

    protected internal override void Start()
    {
        if ((Object as ITextField ?? Get<ITextField>()) is { } field) field.Text = Localization.Get(Term);
    }
}
