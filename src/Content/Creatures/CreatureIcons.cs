namespace Content.Creatures;

using Content.Models;
using Content.Pictures;
using Engine;
using SkiaSharp;

/// <summary>Takes the portrait of every species for buttons and lists.</summary>
internal sealed class CreatureIcons : DerivedContent
{
    private const string BUNDLE = "textures_glimbleicons", UNKNOWN = "icons/ph/question-bold.svg";

    public override void Build(ContentBuild build)
    {
        var all = new ToyBox(build, ToyBox.CREATURES).all;
        if (all.Count == 0)
            return;
        var atlas = new Atlas(build, BUNDLE, "Portraits", Portrait.PIXELS_PER_UNIT);
        var form = new SpriteForm(overhang: new(0, Portrait.ABOVE, 0, 0));
        all.AsParallel().ForAll(toy =>
        {
            var portrait = ToyStore.Get($"portrait {toy.text}", () => Portrait.Take(toy, ModelFile.Read(ToyFile.GetShape(toy, build))));
            atlas.Add($"button_icon_M{toy.number}", Soften(SKImage.FromEncodedData(portrait)), new Place(toy.file), form);
        });
        if (build.Exists(UNKNOWN))
            atlas.Draw("button_icon_question", Portrait.SIZE, Portrait.SIZE, canvas => build.Draw(UNKNOWN, canvas, SKRect.Create(14, 14, Portrait.SIZE - 28, Portrait.SIZE - 28), new(UNKNOWN), new SKColor(0xF4, 0xE6, 0xD2)), new(UNKNOWN));
        atlas.Finish();
    }

    /// <summary>Wings and claws that reach beyond the sides fade out there: on a wide card they would end in a cut.</summary>
    private static SKImage Soften(SKImage portrait)
    {
        const float FADING = 7f / Portrait.SIZE;
        using var surface = SKSurface.Create(new SKImageInfo(portrait.Width, portrait.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.DrawImage(portrait, 0, 0, SKSamplingOptions.Default);
        using var fading = new SKPaint
        {
            BlendMode = SKBlendMode.DstIn,
            Shader = SKShader.CreateLinearGradient(default, new(portrait.Width, 0), [SKColors.Transparent, SKColors.Black, SKColors.Black, SKColors.Transparent], [0, FADING, 1 - FADING, 1], SKShaderTileMode.Clamp),
        };
        surface.Canvas.DrawPaint(fading);
        return surface.Snapshot();
    }
}
