/*
 * Builds the credits as a column of rows and moves the whole column up until it has travelled its
 * full height. Initialize has to come first: it places the rows, adds up their heights and works
 * out the speed, which UpdateScroll then applies on each call. UpdateDeltaHeight ties speed,
 * elapsed time and position together.
 */
namespace Kelvo.StaffRoll;

/// <summary>The credits, which move up over the screen at an even pace.</summary>
public sealed class StaffRollScrollComponent : Component
{
    private const float SMALL_FONT_SIZE = 27;

    [Authored] private SceneObject originText;
    [Authored] private SceneObject originImage;

    /// <summary>Stands where the first row begins.</summary>
    [Authored] private RectTransform firstText;

    [Authored] private Sprite[] sprites = [];

    /// <summary>For the whole list.</summary>
    [Authored] private float scrollSecond = 90;

    [Authored] private float startOffsetY;

    private float deltaHeight;
    private float nowHeight;
    private float timer;
    private float totalHeight;
    private float startPosY;

    public async Flow Initialize(StaffRollDataSet dataSet)
    {
        totalHeight = 0;
        // Rows hang downwards, so each height is taken off y after its row is placed. With a first
        // y of 0 and heights of 40 and 60, the rows stand at 0 and -40, and totalHeight ends at
        // 100.
        var y = firstText.anchoredPosition.Y - startOffsetY;
        foreach (var row in dataSet.datas)
        {
            totalHeight += row.heihght;
            var shown = row.type == Type.Logo ? CreateLogo(row) : CreateText(row);
            var place = (RectTransform)shown.transform;
            place.anchoredPosition = place.anchoredPosition with { Y = y };
            y -= row.heihght;
        }
        startPosY = transform.position.Y;
        UpdateDeltaHeight();
        await Step.nextFrame;
    }

    public void UpdateScroll(float deltaTime)
    {
        nowHeight += deltaHeight * deltaTime;
        transform.position = transform.position with { Y = nowHeight };
        timer += deltaTime;
        if (nowHeight >= startPosY + totalHeight)
            StaffRollManager.instance.PlayFinishAnime();
    }

    /// <summary>
    /// A height of 4500 over 90 seconds gives a speed of 50 a second. The position is worked out
    /// anew from the timer: after 10 seconds it is startPosY + 500, whatever the speed was before.
    /// </summary>
    public void UpdateDeltaHeight()
    {
        deltaHeight = totalHeight / scrollSecond;
        nowHeight = startPosY + deltaHeight * timer;
    }

    private SceneObject CreateLogo(StaffRollData row)
    {
        var shown = SceneObject.Copy(originImage, transform);
        shown.SetActive(true);
        // The logo_ID is an index into sprites, so each logo row needs a sprite at that place.
        shown.Get<Image>().sprite = sprites[row.logo_ID];
        return shown;
    }

    private SceneObject CreateText(StaffRollData row)
    {
        var shown = SceneObject.Copy(originText, transform);
        shown.SetActive(true);
        var text = shown.Get<Text>();
        text.text = row.text_English;
        text.color = row.color;
        if (row.type == Type.Staff_S)
            text.maxFontSize = SMALL_FONT_SIZE;
        // This font has the letters of all names.
        Run(shown.Get<UITextSetting>().UpdateFont(Language.Japanese));
        return shown;
    }
}
