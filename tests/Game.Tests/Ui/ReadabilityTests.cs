/*
 * Loads the bundles listed in the Linux manifest and checks that the words on their buttons
 * contrast enough with the image behind them. The test gathers the ButtonLooks, tries each
 * switched on and off, and for each text lets GroundOf find the image and Shades sample it. The
 * worst shade decides. Failures are collected first, so that one run reports them together.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class ReadabilityTests
{
    /// <summary>Words with such an edge bring their own ground along.</summary>
    private const float WIDE_EDGE = 2;

    [Fact]
    public void LabelsOfButtonsStandOutFromTheirCloth()
    {
        using var session = Session.Begin();
        var buttons = Bundle.Open("Linux")!.Load<BundleManifest>(BundleManifest.NAME)!.bundles
            .Select(static one => Bundle.Open(one.name)!).SelectMany(Trees).SelectMany(static tree => tree.FindAll<ButtonLook>(includeInactive: true)).ToList();
        Assert.NotEmpty(buttons);

        var faint = new SortedSet<string>();
        foreach (var button in buttons)
            foreach (var isOff in (bool[])[false, true])
            {
                button.isOff = isOff;
                // A ground without a solid pixel gives no shades; the contrast then counts as
                // float.MaxValue and the text passes.
                foreach (var text in button.sceneObject.FindAll<Text>(includeInactive: true))
                    if (text.edgeWidth < WIDE_EDGE && GroundOf(text, button) is { } ground && Shades(ground).Select(shade => Legible.Contrast(text.color, shade)).DefaultIfEmpty(float.MaxValue).Min() is var contrast && contrast < Legible.LEAST)
                        faint.Add($"{contrast:0.0} {(isOff ? "off " : "")}{PathOf(text.transform)} on {ground.sprite!.name}");
                button.isOff = false;
            }
        Assert.Empty(faint);
    }

    private static IEnumerable<SceneObject> Trees(Bundle bundle) => bundle.assetNames.SelectMany(name =>
        (IEnumerable<SceneObject>)[.. bundle.Load<Template>(name) is { } template ? [template.prototype] : Array.Empty<SceneObject>(), .. bundle.Load<SceneAsset>(name)?.prototypes ?? []]);

    /// <summary>The cloth right behind a text, if it lies on the button and not beside it.</summary>
    private static Image? GroundOf(Text text, ButtonLook button)
    {
        for (var above = text.transform.parent; above != null; above = above.parent)
        {
            // The pattern also fails for an image without a sprite, so whoever gets the result may
            // rely on ground.sprite. Hollow or half transparent images are passed over and the
            // search goes on upwards.
            if (above.sceneObject.Find<Image>() is { sprite.isHollow: false } image && image.color.a > 0.5f)
                return image;
            if (above == button.transform)
                break;
        }
        return null;
    }

    /// <summary>From top to bottom, where words may stand. What can be seen through lies on something bright.</summary>
    private static IEnumerable<Color> Shades(Image ground)
    {
        var (area, texture) = (ground.sprite!.area, (Picture)ground.sprite.texture);
        // Only the middle half of the centre column is read: an area 40 high that begins at 0
        // gives rows 10 to 29.
        for (var y = area.y + area.height * 0.25f; y < area.y + area.height * 0.75f; y++)
        {
            var at = ((int)y * texture.width + (int)(area.x + area.width / 2)) * 4;
            var pixel = texture.pixels.AsSpan(at, 4);
            // Adding the missing alpha to each channel lays the pixel over white: alpha 200 leaves
            // 55, so a channel of 100 becomes 155. Pixels with alpha below 129 are left out.
            var behind = byte.MaxValue - pixel[3];
            if (behind < byte.MaxValue / 2)
                yield return new Color((pixel[0] + behind) / 255f, (pixel[1] + behind) / 255f, (pixel[2] + behind) / 255f) * ground.color;
        }
    }

    private static string PathOf(Transform element) => element.parent is { } parent ? $"{PathOf(parent)}/{element.sceneObject.name}" : element.sceneObject.name;
}
