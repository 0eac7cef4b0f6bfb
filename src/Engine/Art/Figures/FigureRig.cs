using SkiaSharp;

namespace Tyrmoria.Engine;

/// <param name="StretchesTo">a leg ends at its foot, wherever hip and foot are; -1 for all other bones</param>
sealed record FigureBone(string Name, int Parent, SKPoint Offset, int StretchesTo, float RestLength);

/// <summary>How one build of body differs from the rig: size of a bone's parts, and factors for its distance from the parent.</summary>
readonly record struct BoneBuild(float ScaleX, float ScaleY, float OffsetX, float OffsetY)
{
    public static readonly BoneBuild None = new(1, 1, 1, 1);
}

readonly record struct RigSlot(string Name, int Bone, float Tone);

/// <summary>The bones of a kind of body, and the order in which what hangs on them is drawn.</summary>
sealed class FigureRig
{
    /// <summary>Values of a bone that clips move.</summary>
    public const int X = 0, Y = 1, Turn = 2, ScaleX = 3, ScaleY = 4, PerBone = 5;
    static readonly string[] s_Channels = [".x", ".y", ".r", ".sx", ".sy"];

    readonly Dictionary<string, int> m_Index = [];
    readonly Dictionary<string, BoneBuild[]> m_Builds = [];

    public FigureRig(string name, ArtNode file)
    {
        file.Allow("bones", "slots", "builds", "clips", "unit");
        Name = name;
        ClipFile = file.Get("clips", name);
        Unit = file.Get("unit", 1f);
        Bones = ReadBones(file.Need("bones").Items);
        Groups = [.. file.Need("slots").Items.Select(group => group.Items.Select(ReadSlot).ToArray())];
        foreach ((string build, ArtNode bones) in file.Need("builds").Fields) m_Builds[build] = ReadBuild(bones);
    }

    public string Name { get; }

    /// <summary>Several rigs share the clips of one file.</summary>
    public string ClipFile { get; }

    /// <summary>A giant's moves are this much longer than a man's.</summary>
    public float Unit { get; }
    public FigureBone[] Bones { get; }

    /// <summary>Back to front; what stands in one group shares one outline.</summary>
    public RigSlot[][] Groups { get; }

    /// <summary>After the bones' channels come "nock", how far a bow is drawn, and "blink", how far the eyes are shut.</summary>
    public int Nock => Bones.Length * PerBone;
    public int Blink => Nock + 1;
    public int ChannelCount => Blink + 1;

    /// <summary>Number of a bone, or -1.</summary>
    public int BoneOf(string name) => m_Index.GetValueOrDefault(name, -1);

    /// <summary>Number of a clip's channel ("arm_f.r"), or -1 when this rig has no such bone.</summary>
    public int ChannelOf(string name)
    {
        if (name == "nock") return Nock;
        if (name == "blink") return Blink;
        int dot = name.IndexOf('.');
        int kind = dot < 0 ? -1 : Array.IndexOf(s_Channels, name[dot..]);
        int bone = dot < 0 ? -1 : BoneOf(name[..dot]);
        return kind < 0 || bone < 0 ? -1 : bone * PerBone + kind;
    }

    public BoneBuild[] Build(string? name)
    {
        if (name is not null && m_Builds.TryGetValue(name, out BoneBuild[]? build)) return build;
        BoneBuild[] none = new BoneBuild[Bones.Length];
        Array.Fill(none, BoneBuild.None);
        return none;
    }

    FigureBone[] ReadBones(IReadOnlyList<ArtNode> items)
    {
        SKPoint[] at = new SKPoint[items.Count];
        for (int i = 0; i < items.Count; i++)
        {
            if (items[i].Items.Count < 4) throw items[i].Fault("expected [name, parent, x, y]");
            if (!m_Index.TryAdd(items[i].Items[0].Text, i)) throw items[i].Fault($"the bone '{items[i].Items[0].Text}' stands here twice");
        }
        FigureBone[] bones = new FigureBone[items.Count];
        for (int i = 0; i < bones.Length; i++)
        {
            IReadOnlyList<ArtNode> words = items[i].Items;
            int parent = words[1].Text.Length == 0 ? -1 : BoneNamed(words[1]);
            if (parent >= i) throw items[i].Fault("a bone stands after its parent");
            SKPoint offset = new(words[2].Number, words[3].Number);
            at[i] = parent < 0 ? offset : at[parent] + offset;
            bones[i] = new FigureBone(words[0].Text, parent, offset, words.Count > 4 ? BoneNamed(words[4]) : -1, 0);
        }
        for (int i = 0; i < bones.Length; i++)
            if (bones[i].StretchesTo is >= 0 and int end) bones[i] = bones[i] with { RestLength = (at[end] - at[i]).Length };
        return bones;
    }

    int BoneNamed(ArtNode name) => BoneOf(name.Text) is >= 0 and int bone ? bone : throw name.Fault($"there is no bone '{name.Text}'");

    /// <summary>"slot bone [tone]"</summary>
    RigSlot ReadSlot(ArtNode item)
    {
        string[] words = item.Text.Split(' ');
        int bone = words.Length < 2 ? -1 : BoneOf(words[1]);
        if (bone < 0) throw item.Fault($"expected 'slot bone [tone]', not '{item.Text}'");
        return new RigSlot(words[0], bone, words.Length > 2 ? item.Read(_ => PartWords.Number(words[2])) : 0);
    }

    BoneBuild[] ReadBuild(ArtNode file)
    {
        BoneBuild[] build = Build(null);
        foreach ((string bone, ArtNode values) in file.Fields)
        {
            float[] v = values.Numbers(4);
            int index = BoneOf(bone);
            if (index < 0) throw values.Fault($"there is no bone '{bone}'");
            build[index] = new BoneBuild(v[0], v[1], v[2], v[3]);
        }
        return build;
    }
}
