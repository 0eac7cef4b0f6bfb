namespace Tyrmoria.Core;

/// <summary>The members of a text field on the screen that this project needs.</summary>
public interface ITextField
{
    string Text { get; set; }

    /// <summary>The field is too small for its text.</summary>
    bool IsCut { get; }

    /// <summary>How many characters fit into the field, when the text was cut.</summary>
    int FittingCharacters { get; }
}
