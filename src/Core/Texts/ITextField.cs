namespace Tyrmoria.Core;

/// <summary>What the code here needs of a text on the screen.</summary>
public interface ITextField
{
    string Text { get; set; }

    /// <summary>The field is too small for its text.</summary>
    bool IsCut { get; }

    /// <summary>How many characters found room, when it was cut.</summary>
    int FittingCharacters { get; }
}
