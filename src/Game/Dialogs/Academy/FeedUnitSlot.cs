namespace Tyrmoria.Game;

/// <summary>A slot for a hero who is given up for another hero's rank. While it is empty it shows which hero fits.</summary>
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

    /// <summary>An empty slot shows the wanted hero, so it is grey: otherwise it would look as if he were in it already.</summary>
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

    /// <summary>The hero in the slot has been given up: he disappears with an effect.</summary>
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

    /// <summary>Tells the player which hero is missing. If it is another one of the same kind, it shows where to find him.</summary>
    public void TellSources()
    {
        if (m_FuseRequirement?.m_FeedType == FeedType.SameUnit && m_TargetUnit is { } target && target.GetData() is { } kind
            && !PlayerProfile.Instance.PlayerHeroes.Values.Any(hero => CanAddUnitToSlot(hero, target)))
            HeroSources.Show(kind, Home);
        else Navigator.Current.Toast(Localization.Get("need_more_heroes"));
    }
}
