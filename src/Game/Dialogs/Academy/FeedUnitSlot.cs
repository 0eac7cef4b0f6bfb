namespace Tyrmoria.Game;

/// <summary>A place for a hero who is given for another one's rank. While it is empty it shows who is wanted.</summary>
public sealed partial class FeedUnitSlot : BehaviourOn<Widget>
{
    public static DialogEvent<UnitInfo> OnItemClicked { get; } = new();

    [FromLayout] BaseUnitPortrait m_UnitPortrait = null!;
    [FromLayout] Widget m_CancelButton = null!;
    [FromLayout] Label m_Missing = null!;
    [FromLayout] EffectView m_GoneFx = null!;

    FuseUnitsRuleRequirement? m_FuseRequirement;
    UnitInfo? m_TargetUnit;

    public UnitInfo? UnitInSlot { get; private set; }

    public float Width { set => Home.Width = value; }

    protected override void OnCreated() => m_UnitPortrait.IsOnDark = true;

    public void SetFuseRequirementInfo(FuseUnitsRuleRequirement requirement, UnitInfo target)
    {
        ResetSlot();
        (m_FuseRequirement, m_TargetUnit) = (requirement, target);
        UpdateRequirement();
    }

    public void ResetSlot()
    {
        (m_FuseRequirement, m_TargetUnit, UnitInSlot) = (null, null, null);
        UpdateRequirement();
    }

    void UpdateRequirement()
    {
        m_CancelButton.SetActive(false);
        Home.SetActive(m_FuseRequirement is not null);
        m_UnitPortrait.Object.SetActive(true);
        ShowMissing(true);
        if (m_FuseRequirement is { } requirement) m_UnitPortrait.SetupFeedUnitInfo(requirement, m_TargetUnit);
    }

    public void AddUnitToSlot(UnitInfo hero)
    {
        UnitInSlot = hero;
        m_UnitPortrait.Setup(hero);
        m_CancelButton.SetActive(true);
        ShowMissing(false);
    }

    /// <summary>Another one of his kind looks as if he stood there already.</summary>
    void ShowMissing(bool isMissing)
    {
        m_UnitPortrait.IsGrey = isMissing;
        m_Missing.Text = isMissing ? "0/1" : "";
    }

    [Listens(typeof(UnitsFuseView), nameof(UnitsFuseView.OnFeedUnitRemoved))]
    void RemoveUnit(UnitInfo hero)
    {
        if (hero != UnitInSlot) return;
        UnitInSlot = null;
        UpdateRequirement();
    }

    public bool IsUnitFitsRequirement(UnitInfo feed, UnitInfo target) => m_FuseRequirement is { } place && HeroRanks.Fits(place, feed, target);
    public bool CanAddUnitToSlot(UnitInfo feed, UnitInfo target) => UnitInSlot is null && IsUnitFitsRequirement(feed, target);
    public bool IsSlotFull() => m_FuseRequirement is null || UnitInSlot is not null;

    /// <summary>Whoever stood here has gone into the other one.</summary>
    public void Spend()
    {
        m_CancelButton.SetActive(false);
        if (UnitInSlot is null) return;
        m_UnitPortrait.Object.SetActive(false);
        m_GoneFx.Play();
    }

    void OnItemClick()
    {
        if (UnitInSlot is { } hero) OnItemClicked.Raise(this, hero);
        else TellSources();
    }

    /// <summary>Whoever has no other one of the hero's kind reads where to look for him.</summary>
    public void TellSources()
    {
        if (m_FuseRequirement?.m_FeedType == FeedType.SameUnit && m_TargetUnit is { } target && target.GetData() is { } kind
            && !PlayerProfile.Instance.PlayerHeroes.Values.Any(hero => CanAddUnitToSlot(hero, target)))
            HeroSources.Show(kind, Home);
        else Navigator.Current.Toast(Localization.Get("need_more_heroes"));
    }
}
