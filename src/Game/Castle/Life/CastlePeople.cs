namespace Tyrmoria.Game;

/// <summary>Who is at home, and where he likes to be. Places are those of the painting.</summary>
static class CastlePeople
{
    const float Near = 0.44f, Far = 0.33f, Small = 0.3f;

    public static void MoveIn(CastleWorld world)
    {
        int seed = 1;
        // The road before the houses.
        Live(world.Road, "borrik", 684, Near, 830, 960, 1080);
        Live(world.Road, "benna", 690, Near, 1230, 1480, 1700);
        Live(world.Road, "maren", 702, Near, 1120, 1370, 1610);
        Live(world.Road, "wil", 696, Near, 380, 560, 760);
        Live(world.Road, "yulla", 688, Near, 1900, 2060, 2260);
        // The meadow between the houses.
        Live(world.Terrace, "osric", 512, Far, 1180, 1300, 1420);
        Live(world.Terrace, "averil", 520, Far, 760, 880, 1060);
        Live(world.Terrace, "odrin", 516, Far, 1790, 1900, 2130);
        Live(world.Terrace, "bell", 524, Far, 270, 420, 640);
        Passer.Create(world.Road, "cat", 672, Small, [1062, 1222, 1392, 1010], "sit", seed);

        void Live(Node room, string who, float lane, float scale, params float[] stops) => Passer.Create(room, who, lane, scale, stops, "idle", seed++);
    }
}
