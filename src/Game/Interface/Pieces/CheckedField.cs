namespace Tyrmoria.Game;

/// <summary>A field that says below itself what is wrong with its text, until the player changes it.</summary>
public sealed class CheckedField : Behaviour
{
    [FromLayout] TextField m_Field = null!;
    [FromLayout] Label m_Complaint = null!;

    public TextField Field => m_Field;
    public string Written => m_Field.Text.Trim();

    protected override void OnCreated() => m_Field.Changed.Add(Accept);

    public void Complain(string term)
    {
        m_Complaint.Text = Localization.Get(term);
        Mark(true);
        m_Field.Focus();
        SoundController.Instance?.PlaySound("Sounds/UI/error");
    }

    /// <summary>Whoever writes in his own language isn't refused letter after letter: it stands there as it can be taken.</summary>
    public void ComplainOfLetters()
    {
        m_Field.Text = PlainLetters.Of(m_Field.Text);
        Complain("text_input_error_latin");
    }

    public void Accept() => Mark(false);

    void Mark(bool isWrong)
    {
        m_Field.IsWrong = isWrong;
        m_Complaint.SetActive(isWrong);
    }
}
