using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Texts that rise over the fight, used again and again.</summary>
sealed class TextPool(Node texts) : Behaviour
{
    const int AtFirst = 3;

    readonly Stack<TextViewController> m_Idle = [];

    public void Initialize()
    {
        while (m_Idle.Count < AtFirst) m_Idle.Push(Make());
    }

    /// <summary>Switched off until it is shown.</summary>
    public TextViewController Claim() => m_Idle.Count > 0 ? m_Idle.Pop() : Make();

    public void Release(TextViewController text)
    {
        text.Object.SetActive(false);
        m_Idle.Push(text);
    }

    TextViewController Make()
    {
        Label label = new("text", texts) { Markup = false, TextAlign = Align.Centre };
        TextViewController text = label.Add(new TextViewController(label, this));
        label.SetActive(false);
        return text;
    }
}
