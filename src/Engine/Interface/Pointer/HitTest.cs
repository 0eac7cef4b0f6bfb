using System.Numerics;

namespace Tyrmoria.Engine;

/// <summary>Finds the uppermost widget under a point that takes presses or pointing.</summary>
static class HitTest
{
    public static Widget? Find(Vector2 point)
    {
        List<Canvas> sheets = Interface.Sheets;
        for (int i = sheets.Count - 1; i >= 0; i--)
        {
            Canvas sheet = sheets[i];
            if (!sheet.TakesInput || !sheet.ActiveInTree || (sheet.IsMasked && IsCutOff(sheet, point))) continue;
            if (sheet.IsShut) return sheet;
            Matrix3x2 around = sheet.Parent is Node above ? above.WorldMatrix : Matrix3x2.Identity;
            if (Matrix3x2.Invert(around, out Matrix3x2 back) && In(sheet, Vector2.Transform(point, back), isSheet: true) is { } found) return found;
        }
        return null;
    }

    static Widget? In(Node node, Vector2 point, bool isSheet = false)
    {
        if (!node.ActiveSelf || node.Alpha <= 0 || (node is Canvas && !isSheet)) return null;
        if (!Matrix3x2.Invert(node.LocalMatrix, out Matrix3x2 back)) return null;
        point = Vector2.Transform(point, back);
        Widget? widget = node as Widget;
        if (widget?.Mask is not { } mask || mask.Contains(point.X, point.Y))
        {
            IReadOnlyList<Node> children = node.ChildrenAsDrawn;
            for (int i = children.Count - 1; i >= 0; i--)
                if (In(children[i], point) is { } found) return found;
        }
        return widget is not null && widget.Contains(point) && widget.TakesHits ? widget : null;
    }

    static bool IsCutOff(Canvas sheet, Vector2 point)
    {
        for (SceneObject? at = sheet.Parent; at is not null; at = at.Parent)
        {
            if (at is not Widget { Mask: { } mask } widget) continue;
            if (!Matrix3x2.Invert(widget.WorldMatrix, out Matrix3x2 back)) return true;
            Vector2 inside = Vector2.Transform(point, back);
            if (!mask.Contains(inside.X, inside.Y)) return true;
        }
        return false;
    }
}
