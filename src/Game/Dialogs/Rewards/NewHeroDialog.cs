namespace Tyrmoria.Game;

/// <summary>Presents a hero whom the player has just got, with his name and his story. Several heroes are presented one after the other.</summary>
public sealed class NewHeroDialog : BaseDialog
{
    /// <summary>The moments of the entrance, and how long it takes.</summary>
    const float HeaderAppears = 0.55f, StatsAppear = 1, WholeEntrance = 1.5f;
    const float LetterSeconds = 0.01f, StorySeconds = 0.5f;

    [FromLayout] Showcase m_Stage = null!;
    [FromLayout] FigureView m_Hero = null!;
    [FromLayout] EffectView m_Light = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Widget m_InfoView = null!;
    [FromLayout] Icon m_RoleIcon = null!;
    [FromLayout] Label m_Role = null!;
    [FromLayout] Icon m_RaceIcon = null!;
    [FromLayout] Label m_Race = null!;
    [FromLayout] ScrollView m_StoryView = null!;
    [FromLayout] Label m_Story = null!;
    [FromLayout] Widget m_TapHint = null!;

    readonly Queue<UnitData> m_UnitsQueue = [];
    Tween? m_Entrance;

    /// <summary>Begins when the hero can be seen with his name. Presses before that don't count.</summary>
    FirstLook m_Look = new();

    /// <summary>Runs once, after the last hero.</summary>
    public Action? Seen { get; set; }

    protected override string OpenSound => "Sounds/UI/common_hero_scroll";

    public void Show(UnitData unit)
    {
        m_UnitsQueue.Enqueue(unit);
        if (m_UnitsQueue.Count == 1) Reveal(unit);
    }

    void Reveal(UnitData unit)
    {
        Show();
        m_Hero.Shown = unit.TemplateName;
        m_Stage.Race = ArtNames.People(unit.Race);
        m_NameText.Text = Localization.Format("new_hero", Localization.Get(unit.Name ?? ""));
        m_NameText.Tone = RarityTone(unit.Rarity);
        (m_RoleIcon.Drawing, m_Role.Text) = (ResourcesHelper.GetRoleIcon(unit.BattleRole, light: false), UIHelper.GetRoleLoc(unit.BattleRole));
        (m_RaceIcon.Drawing, m_Race.Text) = (ResourcesHelper.GetRaceIcon(unit.Race, light: false), UIHelper.GetRaceLoc(unit.Race));
        m_Story.Text = Localization.Get(unit.History ?? "");
        m_StoryView.ScrollPosition = 0;
        Enter();
    }

    static string RarityTone(Rarity rarity) => rarity switch
    {
        Rarity.Common => "common",
        Rarity.Uncommon => "uncommon",
        Rarity.Rare => "rare",
        Rarity.Epic => "epic",
        _ => "gold",
    };

    void Enter()
    {
        m_InfoView.Alpha = m_StoryView.Alpha = m_Stage.Alpha = 0;
        m_Stage.Scale = new(0.7f);
        m_TapHint.SetActive(false);
        m_NameText.VisibleCharacters = 0;
        m_Hero.Figure?.Play("idle", loop: true);
        m_Light.Play();
        m_Look.Forget();
        int letters = m_NameText.CharacterCount;
        m_Entrance = new Sequence()
            .Append(m_Stage.FadeTo(1, 0.3f))
            .Insert(0, m_Stage.ScaleTo(1, HeaderAppears).WithEase(Ease.OutBack))
            .InsertCallback(HeaderAppears, Greet)
            .Insert(HeaderAppears,
                Tweens.To(letters * LetterSeconds, () => m_NameText.VisibleCharacters, value => m_NameText.VisibleCharacters = (int)value, letters))
            .InsertCallback(StatsAppear, () => m_Look.Begin())
            .Insert(StatsAppear, m_InfoView.FadeTo(1, 0.3f))
            .Insert(WholeEntrance, m_StoryView.FadeTo(1, StorySeconds))
            .InRealTime().OwnedBy(Object).OnEnd(Finish);
    }

    void Greet()
    {
        if (m_Hero.Figure is not { } figure || !figure.HasClip("victory")) return;
        figure.Play("victory");
        figure.Queue("idle", loop: true);
    }

    /// <summary>Ends the entrance and shows everything.</summary>
    void Finish()
    {
        m_Entrance?.Kill();
        m_Entrance = null;
        m_NameText.VisibleCharacters = int.MaxValue;
        m_Stage.Scale = new(1);
        m_InfoView.Alpha = m_StoryView.Alpha = m_Stage.Alpha = 1;
        m_TapHint.SetActive(true);
    }

    /// <summary>
    /// Presses of a series that began at the rewards don't count, so that the player doesn't miss
    /// a hero. After that, the first press shows everything, and the next one closes the dialog.
    /// </summary>
    void OnClickTapHandler()
    {
        if (!m_Look.IsOver) return;
        if (m_Entrance is not null) Finish();
        else Hide();
    }

    protected internal override void OnClickAndroidBackButton() => OnClickTapHandler();

    protected override void OnHide()
    {
        base.OnHide();
        m_Entrance?.Kill();
        m_Entrance = null;
        m_UnitsQueue.TryDequeue(out _);
        if (m_UnitsQueue.TryPeek(out UnitData? next))
        {
            Reveal(next);
            return;
        }
        Action? seen = Seen;
        Seen = null;
        seen?.Invoke();
    }
}
