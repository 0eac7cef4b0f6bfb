namespace Tyrmoria.Game;

static class Experience
{
    extension(CustomProgress bar)
    {
        /// <summary>How far the player is on the way to the next level; full at the last one.</summary>
        public void ShowExperience()
        {
            PlayerProfile player = PlayerProfile.Instance;
            if (player.IsMaxLevel()) bar.SetMaxState(showText: true);
            else bar.SetProgress(player.Experience, player.GetNextLevelExperienceAmount(), showText: true);
        }
    }
}
