namespace Tyrmoria.Battle;

/// <summary>A position or a direction on the field: x runs across it with the player's side below 0, z into its depth, y is height.</summary>
public readonly record struct Vector3D(float X, float Y, float Z)
{
    public static readonly Vector3D Zero = new(0, 0, 0);
    public static readonly Vector3D Forward = new(0, 0, 1);
    public static readonly Vector3D Right = new(1, 0, 0);
    public static readonly Vector3D Left = new(-1, 0, 0);
    public static readonly Vector3D Up = new(0, 1, 0);

    public static Vector3D operator +(Vector3D a, Vector3D b) => new(a.X + b.X, a.Y + b.Y, a.Z + b.Z);
    public static Vector3D operator -(Vector3D a, Vector3D b) => new(a.X - b.X, a.Y - b.Y, a.Z - b.Z);
    public static Vector3D operator *(Vector3D v, float factor) => new(v.X * factor, v.Y * factor, v.Z * factor);

    /// <summary>The squared length, whatever the name says.</summary>
    public float SqrtMagnitude => X * X + Y * Y + Z * Z;

    /// <summary>The squared distance, whatever the name says.</summary>
    public static float DistanceSqrt(Vector3D a, Vector3D b) => (a - b).SqrtMagnitude;

    public static float Distance(Vector3D a, Vector3D b) => MathF.Sqrt(DistanceSqrt(a, b));

    /// <summary>The direction with length 1; a vector without length stays as it is.</summary>
    public Vector3D Normalize()
    {
        float length = MathF.Sqrt(SqrtMagnitude);
        return length > 0 ? new(X / length, Y / length, Z / length) : Zero;
    }

    /// <summary>Lands exactly on the target when it is within reach.</summary>
    public static Vector3D MoveTowards(Vector3D current, Vector3D target, float maxDelta)
    {
        Vector3D way = target - current;
        float squared = way.SqrtMagnitude;
        if (squared == 0 || (maxDelta >= 0 && squared <= maxDelta * maxDelta)) return target;
        float distance = MathF.Sqrt(squared);
        return new(current.X + way.X / distance * maxDelta, current.Y + way.Y / distance * maxDelta, current.Z + way.Z / distance * maxDelta);
    }

    /// <summary>In degrees, from 0 to 180.</summary>
    public static float Angle(Vector3D from, Vector3D to)
    {
        float lengths = MathF.Sqrt(from.SqrtMagnitude * to.SqrtMagnitude);
        if (lengths < float.Epsilon) return 0;
        float cosine = MathUtils.Clamp(Dot(from, to) / lengths, -1, 1);
        return (float)Math.Acos(cosine) * MathUtils.Rad2Deg;
    }

    /// <summary>Negative when the turn around the axis goes the other way.</summary>
    public static float SignedAngle(Vector3D from, Vector3D to, Vector3D axis)
    {
        Vector3D cross = new(from.Y * to.Z - from.Z * to.Y, from.Z * to.X - from.X * to.Z, from.X * to.Y - from.Y * to.X);
        float angle = Angle(from, to);
        return Dot(axis, cross) < 0 ? -angle : angle;
    }

    static float Dot(Vector3D a, Vector3D b) => a.X * b.X + a.Y * b.Y + a.Z * b.Z;
}
