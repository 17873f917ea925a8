/*
 * Checks that a charm cell shows nothing for a locked slot, a blank for an open one, and the stone
 * over the blank for a filled one. The cell is put together by hand, so its parts must be assigned
 * before Initialize. One cell serves for all states, so a picture left over from the state before
 * would be noticed.
 */
namespace Kelvo.BaseCamp;

using Kelvo.Tests.Stone;
using Xunit;

public sealed class CharmCellTests
{
    [Fact]
    public void ACellShowsWhatLiesOnItsPlace()
    {
        var save = new GameFixture().save;
        var cell = new SceneObject("Cell").Add<BaseCampCharmCell>();
        (cell.m_uiAnimator, cell.m_iconImage, cell.m_blankImage, cell.m_skillBlankImage) = (Part<UIAnimator>(), Part<Image>(), Part<Image>(), Part<Image>());
        cell.Initialize();

        var board = new PotentialConnectMap(SaveFixture.Creature(7).potential);
        Assert.Equal("", Show(board.slots[8])); // locked
        board.AddSlot(8);
        Assert.Equal("blank", Show(board.slots[8]));
        // The stone has to suit the slot: Hp for an Hp slot, Attack for the others.
        board.AttachStone(8, StoneSceneTests.Find(board.slots[8].slotPropertyType is SlotPropertyType.Hp ? SlotPropertyType.Hp : SlotPropertyType.Attack), SlotType.Other);
        Assert.Equal("stone_ blank", Show(board.slots[8]));

        string Show(PotentialConnectMap.Slot slot)
        {
            cell.Setup(slot);
            // Joins the visible pictures in a fixed order; six letters of the sprite's name tell a
            // stone.
            return string.Join(' ', new[]
            {
                cell.m_iconImage.sceneObject.isActive ? cell.m_iconImage.sprite!.name[..6] : "", cell.m_blankImage.sceneObject.isActive ? "blank" : "",
                cell.m_skillBlankImage.sceneObject.isActive ? "skill" : "",
            }.Where(static word => word != ""));
        }

        static T Part<T>() where T : Component, new() => new SceneObject("Part").Add<T>();
    }
}
