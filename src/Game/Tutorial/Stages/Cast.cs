namespace Tyrmoria.Game;

/// <summary>The ids of the heroes and items that the first lessons need. The balance keeps these ids.</summary>
static class Cast
{
    public const string Wil = "a40726e4-23c1-4c57-837f-ad0810283c87",
        Tolk = "9877551b-9bb4-4ce8-b5f3-8578e2965380", Saril = "02c1d37a-39c8-4be0-aeaa-519ee88c5f33";

    /// <summary>The stones in which Tolk and Saril sleep.</summary>
    public const string DustyStone = "b95bde7c-f4a4-4c7d-a9c4-dcb122224fe4", ColdStone = "333faa04-7ba1-45d1-9d02-a62a5383b190";
}

/// <summary>The ids of the dialogues, in the order of the story.</summary>
static class Lines
{
    public const string
        Home = "30916bf9-a168-4f07-bf4b-5fc5043ab47a",
        Fingers = "9663ba5c-c51f-4e0b-ba35-3af2aa065ff1",
        TolkAwakes = "c81f8bc4-4c31-407b-b334-d7dd51924edf",
        Five = "7122b229-9aca-425c-92ec-d6296823cc05",
        Loaded = "56e56df4-c3a6-4019-bf02-ff2728aa2f43",
        Races = "69acad00-821c-47a3-b61c-deb921eadd7d",
        SarilAwakes = "17465f73-3f34-4e36-9163-c1df0fde4746",
        Remember = "22fddcbe-3d1e-42d2-b43b-162409e451da",
        Dress = "980079ea-84e5-41c8-b47f-7a86d0a507cf",
        Soup = "14a5e594-4e4f-4cc0-9d03-867d9bed9ea0",
        Road = "e9adaa25-f555-47a9-ad0b-9d4c10b1933b",
        Front = "179c5e9c-dfac-4e5a-8109-d7a5b651c8e4",
        Supper = "3b6b97b7-3abf-467d-947f-b2a2cb63f369",
        Stone = "1c5c207e-c818-4125-ae2a-68210c9ae7c0";
}
