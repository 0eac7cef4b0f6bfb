using System.Globalization;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Every widget of the interface in its place, for looking and for trying out.</summary>
[ForBuilders]
public sealed class ShowroomDialog : BaseDialog
{
    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] Widget[] m_Views = null!;
    [FromLayout] Bar m_Bar = null!;
    [FromLayout] Slider m_Slider = null!;
    [FromLayout] Label m_SliderText = null!;
    [FromLayout] DropDown m_DropDown = null!;

    /// <summary>Every screen that has a preview.</summary>
    [FromLayout] DropDown m_Screens = null!;
    [FromLayout] Chip[] m_Chips = null!;
    [FromLayout] Cell[] m_Cells = null!;
    [FromLayout] BaseUnitPortrait[] m_Heroes = null!;
    [FromLayout] FigureView m_Figure = null!;
    [FromLayout] EffectView m_Sparks = null!;
    [FromLayout] Picture m_Picture = null!;
    [FromLayout] CustomProgress m_Progress = null!;
    [FromLayout] Popover m_Help = null!;
    [FromLayout] Label m_Typed = null!;
    [FromLayout] Label m_Links = null!;

    TabViews Tabs => field ??= new(m_Tabs, m_Views, OnClickTab);

    static readonly (string Unit, int Level, int Rank)[] s_Heroes = [("borrik", 30, 3), ("saril", 22, 2), ("oomi", 27, 5), ("noon", 60, 7), ("", 0, 0)];

    protected override void InitDialog()
    {
        base.InitDialog();
        BattleStart.LoadBalance();
        m_Slider.Changed.Add(ShowNumber);
        m_DropDown.SetOptions("Everybody", "Humans", "Elves", "Dwarves", "Vortan", "Order");
        m_DropDown.Value = 0;
        m_Screens.SetOptions(Preview.All.Select(static preview => preview.Name));
        m_Screens.Value = 0;
        m_Screens.Changed.Add(() => OnClickPreview(m_Screens.Options[m_Screens.Value]));
        for (int i = 0; i < m_Heroes.Length; i++) m_Heroes[i].Setup(UnitsDataStorage.Instance.GetById(s_Heroes[i].Unit), s_Heroes[i].Level, s_Heroes[i].Rank);
        m_Picture.Show(PictureFile());
        m_Progress.SetProgress(64, 100, showText: true);
        ShowNumber();
        // Behind this page lies nothing to go back to.
        m_CloseButton!.Click.Replace(OnClickConfirm);
    }

    protected internal override void RequestHideWithAndroidBackButton() => OnClickConfirm();

    protected override void OnShow()
    {
        base.OnShow();
        OnClickTab(0);
    }

    public void OnClickTab(int index) => Tabs.Select(index);

    void ShowNumber()
    {
        m_SliderText.Text = m_Slider.Value.ToString("0", CultureInfo.InvariantCulture);
        m_Bar.Value = m_Slider.Value / m_Slider.Max;
    }

    void OnClickChip(Chip chip)
    {
        foreach (Chip other in m_Chips) other.Selected = other == chip;
    }

    void OnClickCell(Cell cell)
    {
        foreach (Cell other in m_Cells) other.Chosen = other == cell;
    }

    void OnClickLink()
    {
        if (m_Links.LinkAt(Interface.ToUnits(InputState.PointerPosition)) is { } link) UIManager.Instance!.ShowNotifyPopup($"This leads to: {link}");
    }

    void OnClickMove(string clip)
    {
        m_Figure.Figure!.Play(clip);
        m_Figure.Figure.Queue("idle", loop: true);
    }

    void OnClickSparks() => m_Sparks.Play();

    void OnClickFill()
    {
        m_Progress.SetBackgroundWidth(0, 100);
        m_Progress.SetProgressAnimated(0, 64, 100, 1.5f, CustomProgress.TextViewModeAnimated.ShowOnEnd, () => m_Progress.SetBackgroundWidth(80, 100));
    }

    void OnClickHelp(Widget button) => m_Help.Open(button);

    /// <summary>As it would come from the server: the bytes of a file.</summary>
    static ReadOnlySpan<byte> PictureFile()
    {
        using SKSurface surface = SKSurface.Create(new SKImageInfo(200, 200));
        ArtLibrary.Shared.DrawIcon(surface.Canvas, "i_emblem_lantern", new SKRect(10, 10, 190, 190));
        using SKImage image = surface.Snapshot();
        return image.Encode().AsSpan();
    }

    void OnClickToast() => UIManager.Instance!.ShowNotifyPopup("Supper is at seven.");
    void OnClickConfirm() => UIManager.Instance!.GetDialog<ConfirmActionDialog>()!.Show(ConfirmActionDialog.RedirectMode.ExitGame, null);
    void OnClickPreview(string name) => Preview.Find(name)!.Show();

    protected override void Update()
    {
        // A letter each 0.03 s, then a rest, then from the start.
        m_Typed.VisibleCharacters = (int)(GameTime.Time / 0.03 % (m_Typed.CharacterCount + 60));
    }
}
