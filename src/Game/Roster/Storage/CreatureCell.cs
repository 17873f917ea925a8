namespace Kelvo.UI;

using Engine;
using static UIAnimator.AnimationType;

/// <summary>What the cells of lists and teams have in common.</summary>
internal static class CreatureCell
{
    public static readonly Dictionary<UIAnimator.AnimationType, int> states = new()
    {
        [Press] = Crc32.Of("creature_press"),
        [Return] = Crc32.Of("creature_return"),
        [Release] = Crc32.Of("creature_release"),
        [Idle] = Crc32.Of("creature_idle"),
        [Select] = Crc32.Of("creature_select"),
        [UnSelect] = Crc32.Of("creature_unselect"),
    };

    /// <summary>Marks the place in a team over which an icon is dragged.</summary>
    public sealed class Target
    {
        private CellTeam? m_cell;

        public void Follow(CellTeam? cell)
        {
            if (cell == m_cell)
                return;
            m_cell?.ShowTarget(false);
            cell?.ShowTarget(true);
            m_cell = cell;
        }
    }
}
