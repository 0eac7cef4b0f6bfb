using System.Text;

namespace Tyrmoria.Engine;

/// <summary>The room that a text field offers.</summary>
/// <param name="Shrink">a text that is too long may shrink to this share of its size before it is cut</param>
/// <param name="IsEven">whether all lines get about the same length, so that the last one has more than a single word</param>
readonly record struct TextRoom(float Width, int Lines, float Size, float Shrink, bool IsEven = false);

/// <summary>The smallest unit of a line: characters that can't be separated.</summary>
/// <param name="IsBreak">a line may end after it</param>
/// <param name="EndsLine">it is a line feed</param>
readonly record struct TextCluster(int Start, int End, int Piece, float Advance, bool IsSpace, bool IsBreak, bool EndsLine);

/// <summary>Letters with one look and one font, shaped.</summary>
readonly record struct TextPiece(int Start, int End, TextLook Look, FontFace Face, ShapedText Shaped);

/// <param name="Width">at size 1, without the spaces at its end</param>
readonly record struct TextLine(int First, int End, float Width);

/// <summary>Shapes a text once, and then finds its size, its lines and where to cut it for any width.</summary>
sealed class Typesetter
{
    const char Ellipsis = '…';

    /// <summary>Tolerance: the room often is the measured width of the same text, and a rounding error must not break its line.</summary>
    const float Slack = 0.5f;

    /// <summary>A text without spaces may shrink by this factor more before its word is broken.</summary>
    const float SmallWord = 0.85f;

    /// <summary>The end of a phrase ends a line early only if the line fills at least this share of the room.</summary>
    const float LeastLine = 0.4f;

    readonly RichText m_Text;
    readonly List<TextPiece> m_Pieces = [];
    readonly List<TextCluster> m_Clusters = [];
    readonly List<TextLine> m_Lines = [];

    readonly bool m_IsJapanese;

    /// <summary>The first Chinese or Japanese sign; 0 in a text without any.</summary>
    readonly char m_Sign;

    /// <summary>Cache of <see cref="BreakRank"/>, by the index of the character; null where it isn't known yet.</summary>
    readonly int?[] m_Ranks;

    public Typesetter(RichText text)
    {
        m_Text = text;
        m_IsJapanese = Plain.Any(IsHiragana);
        m_Sign = Plain.FirstOrDefault(static letter => IsIdeograph(letter) && !IsMark(letter));
        m_Ranks = m_Sign == 0 ? [] : new int?[Plain.Length];
        Shape();
    }

    public IReadOnlyList<TextPiece> Pieces => m_Pieces;
    public IReadOnlyList<TextCluster> Clusters => m_Clusters;
    public IReadOnlyList<TextLine> Lines => m_Lines;
    public string Plain => m_Text.Plain;

    public float Size { get; private set; }
    public bool IsCut { get; private set; }

    /// <summary>How many characters of the text are laid out, without the ellipsis.</summary>
    public int FittingCharacters { get; private set; }

    /// <summary>The ellipsis at the end of a cut text; null if the text isn't cut.</summary>
    public TextPiece? CutSign { get; private set; }

    public void Fit(TextRoom room)
    {
        // A word is broken only if the text doesn't fit at a smaller size. A text of a single word may become even smaller first.
        if (room.Lines > 1 && (Shrinks(room, breaksWords: false)
            || !Plain.Contains(' ', StringComparison.Ordinal) && Shrinks(room with { Shrink = room.Shrink * SmallWord }, breaksWords: false))
            || Shrinks(room, breaksWords: true))
        {
            IsCut = false;
            CutSign = null;
            FittingCharacters = Plain.Length;
            if (room.IsEven && m_Lines.Count > 1) EvenOut((room.Width + Slack) / Size);
        }
        else Cut((room.Width + Slack) / Size, room.Lines);
    }

    /// <returns>whether the text fits in any of its sizes</returns>
    bool Shrinks(TextRoom room, bool breaksWords)
    {
        float least = room.Size * room.Shrink;
        for (float size = room.Size; ; size = MathF.Max(least, size * 0.94f))
        {
            Size = size;
            float width = (room.Width + Slack) / size;
            if (FindBreaks(width, room.Lines, breaksWords)) return true;
            if (size <= least + 0.01f) return false;
        }
    }

    /// <summary>
    /// Chinese lines end with a whole phrase where they can, even if the text takes
    /// one more line then. Japanese lines may end with any word if that saves a line.
    /// </summary>
    bool FindBreaks(float room, int most, bool breaksWords)
    {
        m_Best = Phrase;
        if (m_Sign == 0) return BreakLines(room, most, breaksWords);
        int lines = BreakLines(room, most, breaksWords) ? m_Lines.Count : int.MaxValue;
        if (lines == 1 || !m_IsJapanese && lines < int.MaxValue) return true;
        m_Best = Letter;
        if (BreakLines(room, most, breaksWords) && m_Lines.Count < lines) return true;
        m_Best = lines < int.MaxValue ? Phrase : InWord;
        return BreakLines(room, most, breaksWords);
    }

    /// <summary>Makes the lines about equally long, by finding the narrowest room in which the text takes no more lines.</summary>
    void EvenOut(float room)
    {
        const int Steps = 7;
        int lines = m_Lines.Count;
        float least = room / lines / 2, enough = room;
        for (int i = 0; i < Steps; i++)
        {
            float middle = (least + enough) / 2;
            if (BreakLines(middle, lines, breaksWords: false)) enough = middle;
            else least = middle;
        }
        // If the text fits only with a broken word, every try has failed, and this is still the full width.
        BreakLines(enough, lines, breaksWords: true);
    }

    void Shape()
    {
        string text = Plain;
        int span = 0;
        for (int start = 0; start < text.Length;)
        {
            while (span + 1 < m_Text.Spans.Count && m_Text.Spans[span + 1].Start <= start) span++;
            int most = span + 1 < m_Text.Spans.Count ? m_Text.Spans[span + 1].Start : text.Length;
            TextLook look = m_Text.Spans[span].Look;
            if (text[start] == '\n')
            {
                m_Clusters.Add(new TextCluster(start, start + 1, -1, 0, true, true, true));
                start++;
                continue;
            }
            FontFace face = FaceAt(look, start, out int end);
            while (end < most && text[end] != '\n' && FaceAt(look, end, out int next) == face) end = next;
            AddPiece(new TextPiece(start, end, look, face, face.Shape(text[start..end])));
            start = end;
        }
    }

    FontFace FaceAt(TextLook look, int index, out int next)
    {
        Rune.DecodeFromUtf16(Plain.AsSpan(index), out Rune rune, out int length);
        next = index + Math.Max(1, length);
        // System fonts are lighter than the game's own. So a number among Chinese or Japanese signs takes
        // their font, or it would stand out in running text. In titles all fonts are heavy.
        bool isAmongSigns = m_Sign != 0 && look.Weight == FontWeight.Medium && IsNumber(index);
        return Fonts.For(look.Weight, rune.Value) is var own && isAmongSigns && Fonts.For(look.Weight, m_Sign) is var face && face.Has(rune.Value) ? face : own;
    }

    /// <summary>Whether this character belongs to a number such as "+12,480" or "15%". The digits of a name like "Noodle77" don't count.</summary>
    bool IsNumber(int index)
    {
        int first = index, last = index;
        while (first > 0 && IsOfNumber(Plain[first - 1])) first--;
        while (last + 1 < Plain.Length && IsOfNumber(Plain[last + 1])) last++;
        return IsOfNumber(Plain[index]) && Plain.AsSpan(first..(last + 1)).ContainsAnyInRange('0', '9')
            && !(first > 0 && IsLatin(Plain[first - 1])) && !(last + 1 < Plain.Length && IsLatin(Plain[last + 1]));
    }

    static bool IsOfNumber(char letter) => char.IsAsciiDigit(letter) || ".,%+-/:×".Contains(letter);

    static bool IsLatin(char letter) => letter < '\u0250' && char.IsLetter(letter);

    void AddPiece(TextPiece piece)
    {
        int number = m_Pieces.Count;
        m_Pieces.Add(piece);
        ShapedText shaped = piece.Shaped;
        // The shaper returns the glyphs of scripts written from right to left in reverse order.
        bool isBackwards = shaped.Clusters.Length > 1 && shaped.Clusters[0] > shaped.Clusters[^1];
        int count = shaped.Glyphs.Length;
        for (int i = 0; i < count;)
        {
            int at = isBackwards ? count - 1 - i : i;
            int start = shaped.Clusters[at];
            float advance = 0;
            for (; i < count && shaped.Clusters[isBackwards ? count - 1 - i : i] == start; i++) advance += shaped.Advances[isBackwards ? count - 1 - i : i];
            int end = i < count ? shaped.Clusters[isBackwards ? count - 1 - i : i] : piece.End - piece.Start;
            char letter = Plain[piece.Start + start], last = Plain[piece.Start + end - 1];
            bool isSpace = letter is ' ' or '\t' or '\u3000';
            m_Clusters.Add(new TextCluster(piece.Start + start, piece.Start + end, number, advance, isSpace,
                isSpace || last == '\u200b' || last == '-' && JoinsWords(piece.Start + end - 1) || IsIdeograph(last) && !Opening.Contains(last), false));
        }
    }

    /// <summary>
    /// Signs that must not begin a line of Chinese or Japanese, and signs that must not end one. The first
    /// include the small kana, because they belong to the kana before them.
    /// </summary>
    const string Closing = "。、，．・：；！？」』）】〕〉》”’…ー々ゝゞぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ%％～〜", Opening = "「『（【〔〈《“‘～〜";

    const string Marks = "。、，．・：；！？」』）】〕〉》”’…「『（【〔〈《“‘～〜";

    /// <summary>
    /// Whether this is a Chinese or Japanese sign. Lines may break between any two of them, except before one of <see cref="Closing"/> and after one
    /// of <see cref="Opening"/>.
    /// </summary>
    static bool IsIdeograph(char letter) => letter is >= '\u3001' and <= '\u30ff' or >= '\u3400' and <= '\u9fff' or >= '\uff01' and <= '\uff5e';

    static bool IsMark(char letter) => Marks.Contains(letter);

    static bool IsHiragana(char letter) => letter is >= 'ぁ' and <= 'ゖ';

    /// <summary>
    /// Whether a phrase ends between these two characters: after a mark, and in Japanese also where a usual word ending is followed by a sign that
    /// isn't hiragana. Lines may break elsewhere as well, but a break like "残 | ります" is hard to read.
    /// </summary>
    bool EndsPhrase(char last, char next) => "、，。；：！？…".Contains(last)
        || (m_IsJapanese ? "はがをにのでともへやかてただなんねどばらくぐすつぬぶむるう」』）・" : "”」』）").Contains(last) && !IsHiragana(next);

    /// <summary>Endings of verbs and sentences. A line shouldn't break before one ("届いてい | ます") or within one ("なりま | した").</summary>
    static readonly string[] s_Endings = ["ます", "ました", "ません", "ましょう", "です", "でした", "でしょう", "ない", "なかった", "なく", "なけれ"];

    /// <summary>Common words that are written in hiragana alone. A line may break before one, but shouldn't break within one.</summary>
    static readonly string[] s_Words =
    [
        "ありま", "あります", "いません", "いらない", "たいてい", "だれ", "ください", "くれ", "という", "かもしれ", "ところ", "こと", "もの", "とき", "ため", "あいだ",
        "でき", "もう", "もっと", "もら", "もど", "はじ", "はず", "なり", "なる", "ひと", "たび", "ほど", "ほか", "よう"
    ];

    /// <summary>
    /// Ranks of a line break in Chinese or Japanese, from best to worst: after a phrase, where the script changes, between
    /// any two letters, where the line would be shorter than <see cref="LeastLine"/>, where a word hardly ever ends, and certainly within a word.
    /// </summary>
    const int Phrase = 3, Writing = 2, Letter = 1, Short = 0, Doubtful = -1, InWord = -2;

    /// <summary>Breaks of this rank or a better one count as equal, and the last one that fits is taken.</summary>
    int m_Best;

    /// <summary>The rank of a line break before this character.</summary>
    int BreakRank(int at) => m_Ranks[at] ??= FindRank(at);

    int FindRank(int at)
    {
        (char last, char next) = (Plain[at - 1], Plain[at]);
        if (EndsPhrase(last, IsPolite(at) ? Plain[at + 1] : next)) return Phrase;
        if (!m_IsJapanese) return Letter;
        if (IsPolite(at - 1)) return InWord;
        if (!IsHiragana(next)) return RankBeforeSign(at);
        if (last == 'を') return Phrase;
        // Hiragana belong to the sign before them: "祝 | い", "城 | に".
        if (!IsHiragana(last) && !IsMark(last)) return InWord;
        if (IsWithin(s_Endings, at) || IsWithin(s_Words, at)) return InWord;
        if (Begins(s_Endings, at)) return Doubtful;
        if (Begins(s_Words, at)) return Letter;
        // No Japanese word in hiragana begins with ら to ろ or with ん, and a particle may be followed by another one: "に | は".
        return "はがにでもて".Contains(last) && !"らりるれろんはがにでもとのへ".Contains(next) ? Letter : Doubtful;
    }

    /// <summary>The rank of a line break before a kanji, a katakana or a digit.</summary>
    int RankBeforeSign(int at)
    {
        (char last, char next) = (Plain[at - 1], Plain[at]);
        if (IsMark(last) || IsMark(next)) return Letter;
        // "受け | 取る", "思い | 出" and "終わり | 方" are one word each.
        const string Stems = "りきちみびぎけめえれべせげ";
        if (Stems.Contains(last) && WritingOf(next) == 2 && at > 1 && WritingOf(Plain[at - 2]) == 2
            || (Stems.Contains(last) || last is 'い' or 'し') && "出物方直合道".Contains(next)) return Doubtful;
        // "レベル | 3": the number belongs to the word.
        if (WritingOf(last) == 1 && char.IsAsciiDigit(next)) return Doubtful;
        if (WritingOf(last) != WritingOf(next)) return Writing;
        return WritingOf(next) != 1 && char.IsAsciiDigit(next) && !char.IsAsciiDigit(last) ? Letter : InWord;
    }

    bool Begins(string[] words, int at) => Array.Exists(words, word => string.CompareOrdinal(Plain, at, word, 0, word.Length) == 0);

    bool IsWithin(string[] words, int at)
    {
        foreach (string word in words)
            for (int back = 1; back < word.Length && back <= at; back++)
                if (string.CompareOrdinal(Plain, at - back, word, 0, word.Length) == 0) return true;
        return false;
    }

    /// <summary>Whether this is the polite prefix of a word, as in "お祝い".</summary>
    bool IsPolite(int at) => m_IsJapanese && Plain[at] is 'お' or 'ご' && at + 1 < Plain.Length && WritingOf(Plain[at + 1]) == 2;

    /// <returns>0 for hiragana, 1 for katakana, 2 for kanji and digits, 3 for everything else</returns>
    static int WritingOf(char letter) => IsHiragana(letter) ? 0 : letter is >= 'ァ' and <= 'ー' ? 1 : IsIdeograph(letter) || char.IsAsciiDigit(letter) ? 2 : 3;

    /// <summary>Whether a line may end after this hyphen: only between two long words. "кое-что", "8-fach" and "X-mal" stay together.</summary>
    bool JoinsWords(int hyphen)
    {
        const int Long = 4;
        int before = hyphen, after = hyphen;
        while (before > 0 && char.IsLetter(Plain[before - 1])) before--;
        while (after + 1 < Plain.Length && char.IsLetter(Plain[after + 1])) after++;
        return hyphen - before >= Long && after - hyphen >= Long;
    }

    static bool MayStartLine(char letter) => !Closing.Contains(letter);

    /// <summary>Whether this is a space as in "20 000" or "8 s". If a line began after it, the number would be hard to read.</summary>
    bool IsInNumber(int space) => space > 0 && space + 1 < Plain.Length && char.IsAsciiDigit(Plain[space - 1])
        && (char.IsAsciiDigit(Plain[space + 1])
            || char.IsAsciiLetterLower(Plain[space + 1]) && (space + 2 == Plain.Length || !char.IsLetter(Plain[space + 2])));

    /// <summary>
    /// Whether a line shouldn't end at this space: after a word of one letter ("w", "в"), or between a number and its unit ("5 min"). In Polish and Russian
    /// such a break is a mistake, in other languages it is harder to read.
    /// </summary>
    bool BindsWords(int space)
    {
        const int LongestUnit = 3;
        if (space == 0) return false;
        if (IsLastNumber(space)) return true;
        if (Plain[space - 1] >= '\u0530') return false;
        if (char.IsLetter(Plain[space - 1])) return space == 1 || !char.IsLetterOrDigit(Plain[space - 2]);
        int end = space + 1;
        while (end < Plain.Length && char.IsLower(Plain[end])) end++;
        return char.IsAsciiDigit(Plain[space - 1]) && end - space - 1 is > 0 and <= LongestUnit;
    }

    /// <summary>Whether the phrase ends with a number after this space, as in "of 10," or "fallen: ~1". Alone on a new line, it would say nothing.</summary>
    bool IsLastNumber(int space)
    {
        if (!char.IsLetter(Plain[space - 1]) && Plain[space - 1] != ':') return false;
        int end = space + 1;
        while (end < Plain.Length && (IsOfNumber(Plain[end]) || Plain[end] is '~' or '−')) end++;
        return Plain.AsSpan((space + 1)..end).ContainsAnyInRange('0', '9')
            && (end == Plain.Length || Plain[end] is '\n' or ')' || Plain[end - 1] is ',' or '.' || Plain.AsSpan(end).StartsWith(" ·"));
    }

    /// <summary>Returns false if the text needs more lines than allowed, or a word is longer than a line.</summary>
    bool BreakLines(float room, int most, bool breaksWords)
    {
        m_Lines.Clear();
        int first = 0, lastBreak = -1;
        float width = 0, spaces = 0, widthAtBreak = 0;
        int rank = 0;
        for (int i = 0; i < m_Clusters.Count; i++)
        {
            TextCluster cluster = m_Clusters[i];
            if (cluster.EndsLine)
            {
                m_Lines.Add(new TextLine(first, i, width));
                KeepCompany();
                first = i + 1;
                lastBreak = -1;
                width = spaces = 0;
                continue;
            }
            if (cluster.IsSpace)
            {
                spaces += cluster.Advance;
                if (!IsInNumber(cluster.Start) && (lastBreak <= first || !BindsWords(cluster.Start))) (lastBreak, widthAtBreak) = (i + 1, width);
                continue;
            }
            if (width + spaces + cluster.Advance > room && i > first)
            {
                // With a single line there is nothing to break: the text is too long.
                if (most == 1) return false;
                bool isWhole = lastBreak > first;
                if (!isWhole && !breaksWords) return false;
                m_Lines.Add(new TextLine(first, isWhole ? lastBreak : i, isWhole ? widthAtBreak : width));
                i = first = isWhole ? lastBreak : i;
                cluster = m_Clusters[i];
                lastBreak = -1;
                width = spaces = 0;
            }
            width += spaces + cluster.Advance;
            spaces = 0;
            if (!cluster.IsBreak || i + 1 < m_Clusters.Count && !MayStartLine(Plain[m_Clusters[i + 1].Start])) continue;
            int ends = m_Sign == 0 || m_Best == InWord || i + 1 == m_Clusters.Count ? InWord
                : Math.Min(BreakRank(m_Clusters[i + 1].Start), width > room * LeastLine ? m_Best : Short);
            if (ends >= rank || lastBreak < 0) (lastBreak, widthAtBreak, rank) = (i + 1, width, ends);
        }
        m_Lines.Add(new TextLine(first, m_Clusters.Count, width));
        KeepCompany();
        return m_Lines.Count <= most;
    }

    /// <summary>
    /// If the last line of a Chinese or Japanese paragraph has a single sign, signs from the line above move down to it. A single one looks lost there.
    /// </summary>
    void KeepCompany()
    {
        if (m_Lines.Count < 2) return;
        TextLine last = m_Lines[^1], before = m_Lines[^2];
        if (last.First != before.End || last.First >= last.End) return;
        if (!IsIdeograph(Plain[m_Clusters[last.First].Start])
            || Enumerable.Range(last.First, last.End - last.First).Count(at => MayStartLine(Plain[m_Clusters[at].Start])) > 1) return;
        float moved = 0;
        for (int at = last.First - 1; at > before.First; at--)
        {
            TextCluster cluster = m_Clusters[at];
            if (!IsIdeograph(Plain[cluster.Start])) return;
            moved += cluster.Advance;
            if (!m_Clusters[at - 1].IsBreak || !MayStartLine(Plain[cluster.Start]) || m_IsJapanese && BreakRank(cluster.Start) == InWord) continue;
            m_Lines[^2] = new TextLine(before.First, at, before.Width - moved);
            m_Lines[^1] = new TextLine(at, last.End, last.Width + moved);
            return;
        }
    }

    /// <summary>Keeps the first lines and ends the last of them with an ellipsis.</summary>
    void Cut(float room, int most)
    {
        if (most == 1) m_Lines.Clear();
        else if (m_Lines.Count > most) m_Lines.RemoveRange(most - 1, m_Lines.Count - most + 1);
        int first = m_Lines.Count == 0 ? 0 : m_Lines[^1].End;
        while (first < m_Clusters.Count && m_Clusters[first].IsSpace && !m_Clusters[first].EndsLine) first++;
        TextLook look = first < m_Clusters.Count && m_Clusters[first].Piece >= 0 ? m_Pieces[m_Clusters[first].Piece].Look : m_Text.Spans[0].Look;
        FontFace face = Fonts.Get(look.Weight);
        ShapedText sign = face.Shape(Ellipsis.ToString());
        float width = 0, spaces = 0;
        int end = first;
        for (int i = first; i < m_Clusters.Count && !m_Clusters[i].EndsLine; i++)
        {
            TextCluster cluster = m_Clusters[i];
            if (cluster.IsSpace) { spaces += cluster.Advance; continue; }
            if (width + spaces + cluster.Advance + sign.Advances[0] > room) break;
            width += spaces + cluster.Advance;
            spaces = 0;
            end = i + 1;
        }
        IsCut = true;
        FittingCharacters = end == 0 ? 0 : m_Clusters[end - 1].End;
        CutSign = new TextPiece(0, 1, look, face, sign);
        m_Lines.Add(new TextLine(first, end, width + sign.Advances[0]));
    }
}
