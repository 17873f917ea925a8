namespace Kelvo.CustomMonster;

using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>What places of a board and cells in the list of stones have in common: how they show that their icon is taken and put down.</summary>
internal static class PlaceCell
{
    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [Press] = Crc32.Of("place_press"),
        [Return] = Crc32.Of("place_return"),
        [Release] = Crc32.Of("place_release"),
        [Idle] = Crc32.Of("place_idle"),
        [Select] = Crc32.Of("place_select"),
        [UnSelect] = Crc32.Of("place_unselect"),
    };

    /// <summary>Their screen makes the sounds.</summary>
    public static void Initialize(UIAnimator cell)
    {
        cell.Initialize(s_states);
        cell.SetSoundEventID(EventID.None);
    }

    public static async Flow TakeIcon(UIAnimator cell)
    {
        cell.SetTime(Press, 0);
        cell.PlayOnPressAnimation();
        await Step.UntilNextFrame(() => cell.IsFinish(Press));
        cell.PlayIdleAnimation();
    }

    /// <summary>Quick fingers wait until it is seen to be taken.</summary>
    public static async Flow PutIconDown(UIAnimator cell)
    {
        await Step.Until(() => cell.IsFinish(Press));
        cell.PlayOnReleaseAnimation();
        await Step.UntilNextFrame(() => cell.IsFinish(Release));
    }
}
