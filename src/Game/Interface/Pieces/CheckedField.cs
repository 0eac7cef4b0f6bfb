namespace Tyrmoria.Game;

/// <summary>A field that says below itself what is wrong with its text, until the player changes it.</summary>
public sealed class CheckedField : Behaviour
{
    [FromLayout] TextField m_Field = null!;
    [FromLayout] Label m_Complaint = null!;

    public TextField Field => m_Field;
    public string Written => m_Field.Text.Trim();

    /// <summary>All these fields accept only A to Z. Other letters are replaced during typing, so that the player sees it and the text isn't refused.</summary>
    protected override void OnCreated()
    {
        m_Field.Rewrites = PlainLetters.Of;
        m_Field.Changed.Add(Accept);
    }

    public void Complain(string term)
    {
        m_Complaint.Text = Localization.Get(term);
        Mark(true);
        m_Field.Focus();
        SoundController.Instance?.PlaySound("Sounds/UI/error");
    }

    /// <summary>Complains of letters that can't be replaced by A to Z.</summary>
    public void ComplainOfLetters() => Complain("text_input_error_latin");

    public void Accept() => Mark(false);

    void Mark(bool isWrong)
    {
        m_Field.IsWrong = isWrong;
        m_Complaint.SetActive(isWrong);
    }
}
