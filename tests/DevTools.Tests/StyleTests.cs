/*
 * Checks the sources under src and tests for lines that are too wide and for private fields with
 * names out of style. Widths come from the plain lines. Names come from the syntax tree, which is
 * parsed but not compiled, so a field is judged by the words written in its declaration. Both
 * tests pass what they find to Expect, which sorts it and fails with the whole list.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tyrmoria.DevTools.Tests;

/// <summary>Keeps two habits of .editorconfig that the compiler doesn't look at.</summary>
public class StyleTests
{
    const int MostColumns = 160;

    /// <summary>Fields that are known by these names, whatever the others are called.</summary>
    static readonly HashSet<string> s_Known = [.. """
        Animation ArmyPowerText AutoBattleButton BattleSpeedButton BattleTextFight BattleTextVs BattleWeaknessHintButton ButtonShow Buttons CheckMarks
        Conditions ConditionsPanel Container CooldownFillIcon CurrentSiegeDamageText DeadIcon DefaultPositions EnemyPowerIcon EnemyPowerText
        FormationTypeText HealthBar HealthBarsButton Icon InfoPopUp LeftContainer LockIcon ManaBar PlayerOneText PlayerTwoText Portraits
        RightContainerButtonClose RoleTabs Scroller ScrollerController SiegeHud SpawnSectors SpriteOff StageCounterText StageSplashImage
        StageTimerText StageTutorialTimerText ToBattleContainer UltimateButtons UnitAnimations UnitFxNames _armyInfo _assets _background
        _battleController _buffer _cameraSetupCompleted _config _contexts _data _destroySystems _framesDelay _gameSystems _hoveredSector _idCounter
        _inputGroup _instance _isActive _lastApplicationPauseTime _log _missionInitializeSystems _objects _pool _preloadUnitsCallback
        _preloadUnitsCounter _selectedSector _spawnSystems _squads _startStage _state _systems _tacticsSystems _timeLimit _unitIndex _unitTemplates
        _units applicationIsQuitting m_CurrentVersionCode m_DefaultEnemies m_EquipmentSetsCache m_ForceAuthenticateWithProvider m_Instance
        m_IsGameStarted m_ListPool m_RequestsLogger m_SceneNameToLoad m_TimeOffset
        """.Split((char[])[' ', '\n'], StringSplitOptions.RemoveEmptyEntries)];

    /// <summary>
    /// Listed once for both tests, when the class is first used.
    /// </summary>
    static readonly string[] s_Files = [.. new[] { "src", "tests" }.SelectMany(static folder =>
        Directory.EnumerateFiles(Path.Combine(ArrowsTests.Root, folder), "*.cs", SearchOption.AllDirectories))];

    /// <summary>
    /// Takes a line counted from 0, as Index and the syntax tree give it, and adds 1 because
    /// editors count from 1.
    /// </summary>
    static string Place(string file, int line) => $"{Path.GetRelativePath(ArrowsTests.Root, file)}:{line + 1}";

    [Fact]
    public void Nobody_scrolls_sideways()
    {
        // A line of 160 characters passes and one of 161 is reported. A tab counts as one
        // character.
        Expect(s_Files.SelectMany(static file => File.ReadLines(file).Index().Where(static line => line.Item.Length > MostColumns)
            .Select(line => $"{Place(file, line.Index)}: {line.Item.Length} columns, and {MostColumns} are the most")));
    }

    [Fact]
    public void Private_fields_are_called_m_Name_and_static_ones_s_Name()
    {
        // Files are parsed in parallel, and their order doesn't matter because Expect sorts. The
        // walk doesn't enter methods or properties, which can't declare fields, and that saves
        // most of the tree. One declaration can hold several names: of "int m_A, b;" only b is
        // reported.
        Expect(s_Files.AsParallel().SelectMany(static file => CSharpSyntaxTree.ParseText(File.ReadAllText(file)).GetRoot()
            .DescendantNodes(static node => node is not (BaseMethodDeclarationSyntax or BasePropertyDeclarationSyntax))
            .OfType<FieldDeclarationSyntax>().Where(IsPrivate)
            .SelectMany(field => field.Declaration.Variables.Where(one => !IsInStyle(field, one.Identifier.Text))
                .Select(one => $"{Place(file, one.GetLocation().GetLineSpan().StartLinePosition.Line)}: {one.Identifier.Text}"))));
    }

    /// <summary>Each with its place: an editor leads there.</summary>
    static void Expect(IEnumerable<string> none)
    {
        // Ordinal order doesn't depend on the language of the machine, so the same findings read
        // the same everywhere.
        string[] found = [.. none.Order(StringComparer.Ordinal)];
        Assert.True(found.Length == 0, string.Join('\n', found));
    }

    /// <summary>
    /// A field without any access word is private in C# and is checked too. Constants are exempt,
    /// and so is "private protected", since it contains one of the listed words.
    /// </summary>
    static bool IsPrivate(FieldDeclarationSyntax field) => !field.Modifiers.Any(static word => word.Kind()
        is SyntaxKind.PublicKeyword or SyntaxKind.InternalKeyword or SyntaxKind.ProtectedKeyword or SyntaxKind.ConstKeyword);

    /// <summary>
    /// The known names pass first. Otherwise m_Dice is right for an instance field, while m_dice, a
    /// bare m_ and s_Dice are not; a static field needs s_ in the same way.
    /// </summary>
    static bool IsInStyle(FieldDeclarationSyntax field, string name) => s_Known.Contains(name)
        || (name.StartsWith(field.Modifiers.Any(SyntaxKind.StaticKeyword) ? "s_" : "m_", StringComparison.Ordinal) && name.Length > 2 && char.IsUpper(name[2]));
}
