using System.Globalization;
using System.Numerics;
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;
using Tyrmoria.Entities;

namespace Tyrmoria.Game;

/// <summary>A number or a word that rises from a unit and fades.</summary>
sealed class TextViewController(Label text, TextPool pool) : EntityView
{
    FxEntity? m_Fx;
    Sequence? m_Sequence;

    public Label Text => text;

    public override void Initialize(Contexts contexts, Entity entity)
    {
        base.Initialize(contexts, entity);
        m_Fx = (FxEntity)entity;
        bool isOwn = m_Fx.hasTargetUnit && contexts.unit.GetEntityWithId(m_Fx.targetUnit.Id) is { isSidePlayer: true };
        (text.Text, text.Style) = Write(m_Fx.text.Type, m_Fx.text.Value, isOwn);
        BattleController.OnPaused += OnPaused;
    }

    /// <summary>Nobody loses or gains nothing: the least that is shown is 1.</summary>
    public static (string Text, string Style) Write(TextType type, float value, bool isOwn)
    {
        string number = Math.Max(1, (long)MathF.Round(value)).ToString(CultureInfo.InvariantCulture);
        return type switch
        {
            TextType.CriticalDamage => ("-" + number, TextConfig.Critical),
            TextType.Heal => ("+" + number, TextConfig.Heal),
            TextType.Damage => ("-" + number, isOwn ? TextConfig.OwnDamage : TextConfig.Damage),
            _ => (Localization.Get("battle_resisted"), TextConfig.Resisted),
        };
    }

    /// <param name="index">its turn among the texts of one unit in one moment</param>
    public void Show(int index)
    {
        m_Sequence?.Kill();
        text.Alpha = 1;
        text.Scale = Vector2.One;
        Vector2 top = text.Position - new Vector2(0, TextConfig.OffsetY * Field.Unit);
        bool isCritical = m_Fx!.text.Type == TextType.CriticalDamage;
        Sequence sequence = new();
        if (index > 0) sequence.AppendInterval(index * TextConfig.SequenceDelay);
        sequence.AppendCallback(() => text.SetActive(true));
        sequence.Append(text.MoveTo(top, TextConfig.Duration).WithEase(TextConfig.MoveEase));
        sequence.Join(text.FadeTo(0, TextConfig.Duration - TextConfig.FadeDelay).After(TextConfig.FadeDelay));
        if (isCritical)
        {
            text.Scale = new Vector2(1.7f);
            sequence.Join(text.ScaleTo(1, 0.22f).WithEase(Ease.OutBack));
        }
        m_Sequence = sequence.OnEnd(End);
    }

    void End()
    {
        m_Sequence = null;
        if (m_Fx is { Exists: true }) m_Fx.isDestroyed = true;
    }

    void OnPaused(bool paused)
    {
        if (paused) m_Sequence?.Pause();
        else m_Sequence?.Resume();
    }

    /// <summary>The text waits in the pool for its next unit.</summary>
    public override void OnEntityDestroy()
    {
        BattleController.OnPaused -= OnPaused;
        m_Sequence?.Kill();
        m_Sequence = null;
        m_Fx = null;
        if (!IsDestroyed) pool.Release(this);
    }
}
