namespace Engine.Tests.Canvas;

using System.Numerics;
using R3;
using Xunit;

/// <summary>What the last press of a short story reaches. In each of them a mouse has long been resting on the ground; numbers are frames that pass.</summary>
public sealed class SightTests : CanvasFixture
{
    private Vector2 m_place = new(100, 100);

    [Theory]
    [InlineData("Ground", "press 5 press")] // there all the time
    [InlineData("Ground", "press 5 tremble press")]
    [InlineData("", "window 9 press")] // it has just come
    [InlineData("", "window 9 tremble press")]
    [InlineData("", "window 3 press 4 press 4 press")] // nobody sees it sooner by pressing
    [InlineData("", "window hitch press")] // nor while the picture stands still
    [InlineData("Window", "window 21 press")]
    [InlineData("Window", "window 21 press 3 press")]
    [InlineData("Window", "window 9 lead press")]
    [InlineData("Window", "window 9 lead press 3 press")]
    [InlineData("Window", "lead 9 window 3 press")] // awaited there
    [InlineData("", "lead 25 window 9 press")]
    [InlineData("", "lead press 3 window 9 press")]
    [InlineData("Window", "scroll window 3 press")] // the player has brought it there
    [InlineData("", "window 25 press close 9 press")] // what lay behind has come, too
    [InlineData("Ground", "window 25 press close 21 press")]
    [InlineData("Ground", "window 25 press lead 9 close 3 press")] // a quick hand is on the next button before the window has gone
    [InlineData("", "window 25 press page 9 press")]
    [InlineData("Window", "window 25 press page 21 press")]
    [InlineData("", "press off 9 on 3 press")]
    [InlineData("Ground", "press off 9 lead on 3 press")]
    public void APressMeansWhatThePlayerCanHaveSeenOrAimedAt(string expected, string story)
    {
        var (ground, window) = (Box("Ground", 0, 0, 800, 600), Box("Window", 0, 0, 800, 600));
        foreach (var thing in new[] { ground, window })
            PointerEvents.Of(thing.sceneObject).pressed.Subscribe(_ => noted.Add(thing.sceneObject.name));
        window.sceneObject.SetActive(false);
        MoveTo(m_place.X, m_place.Y);
        Step(60);
        foreach (var word in story.Split(' '))
        {
            noted.Clear();
            Act(word);
        }
        Assert.Equal(expected, heard);

        void Act(string word)
        {
            switch (word)
            {
                case "press": Tap(m_place.X, m_place.Y); break;
                case "lead": Move(27); break; // to the next button
                case "tremble": Move(5); break;
                case "window": window.sceneObject.SetActive(true); break;
                case "close": window.sceneObject.SetActive(false); break;
                case "page": Sight.Renew(); break;
                case "scroll": Input.feed.Scroll(new(0, 1)); break;
                case "hitch": GameLoop.Step(0.4f); break;
                case "off": events.isEnabled = false; break;
                case "on": events.isEnabled = true; break;
                default: Step(int.Parse(word)); break;
            }
        }

        void Move(float way)
        {
            m_place.X += way;
            MoveTo(m_place.X, m_place.Y);
        }
    }

    [Theory]
    [InlineData(5, "")]
    [InlineData(27, "Window")]
    public void AFingerRestsWhereItHasTouchedLast(float way, string expected)
    {
        Box("Ground", 0, 0, 800, 600);
        Touch(100);
        Step(60);
        PointerEvents.Of(Box("Window", 0, 0, 800, 600).sceneObject).pressed.Subscribe(_ => noted.Add("Window"));
        Step(9);
        Touch(100 + way);
        Assert.Equal(expected, heard);

        static void Touch(float x)
        {
            Input.feed.TouchBegan(1, new(x, 100));
            Step(3);
            Input.feed.TouchEnded(1, new(x, 100));
            Step();
        }
    }
}
