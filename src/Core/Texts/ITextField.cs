namespace Tyrmoria.Core;

/// <summary>What the code here needs of a text on the screen.</summary>
public interface ITextField
{
    string Text { get; set; }
    /// <summary>Lays the present text out at once.</summary>
    void LayOut();
    /// <summary>The text did not fit into its field.</summary>
    bool IsTextTruncated { get; }
    /// <summary>How many characters the last layout placed.</summary>
    int CharacterCount { get; }
}
