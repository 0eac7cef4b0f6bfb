namespace Tyrmoria.Engine;

/// <summary>A grey dummy for a character whose recipe can't be read. It needs no file, so it is always there.</summary>
static class StandIn
{
    const string Rig = """
        { "bones": [["root","",0,0], ["foot_f","root",-14,-12], ["foot_b","root",14,-14], ["hip","root",0,-52], ["chest","hip",0,-4], ["head","chest",4,-45],
                    ["fire_place","chest",34,-22], ["hit_effect","chest",2,-22], ["fx_head","head",0,-112]],
          "slots": [["foot_b foot_b -0.4"], ["foot_f foot_f"], ["torso chest"], ["head head"]], "builds": {}, "clips": "humanoid" }
        """;

    const string Shapes = """
        part dummy
        at foot_b
        stone (2,4,13,9)
        at foot_f
        stone (2,4,13,9)
        at torso
        stone (0,-16,24,34)
        at head
        stone (4,-46,46,44)
        ink o (4,-46,5,7) (30,-46,5,7)
        """;

    public static FigureModel Model(string name, ArtLibrary art)
    {
        ArtNode recipe = ArtNode.Parse("dummy", """{ "parts": ["dummy"] }""");
        ArtPart part = new PartReader(art.Parts).Read("dummy", "dummy", 1, [.. Shapes.Split('\n')]);
        return new FigureModel(name, recipe, art, new FigureRig("dummy", ArtNode.Parse("dummy", Rig)), _ => part);
    }
}
