namespace Content.Pictures;

using Engine;
using SkiaSharp;

/// <summary>A picture that stands alone: a texture and a sprite of the same name, both of its own size.</summary>
[Kind(".png"), Kind(".jpg"), Kind(".svg")]
internal sealed class PictureKind : ContentKind
{
    private const float PIXELS_PER_UNIT = 2, ICON_SIZE = 64;

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var size = file.ending == ".svg" ? new SKSizeI((int)(ICON_SIZE * PIXELS_PER_UNIT), (int)(ICON_SIZE * PIXELS_PER_UNIT)) : SizeOf(build.Bytes(file.path));
        var area = new SKRect(0, 0, size.Width, size.Height);
        using var bitmap = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            build.Draw(file.path, canvas, area, new(file.path));
        }
        build.Add<Picture>(file.bundle, file.name, Picture.Pack(size.Width, size.Height, bitmap.GetPixelSpan()), new(file.path));
        Atlas.AddSprite(build, file.bundle, file.name, file.name, area, PIXELS_PER_UNIT, new(file.path));
    }

    private static SKSizeI SizeOf(byte[] bytes)
    {
        using var codec = SKCodec.Create(new MemoryStream(bytes));
        return codec?.Info.Size ?? new(1, 1); // What cannot be read is reported when it is drawn.
    }
}
