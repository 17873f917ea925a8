namespace Content.Pictures;

using System.Buffers.Binary;
using System.Text;
using SkiaSharp;
using Svg.Skia;

/// <summary>The picture that Windows (.ico) and macOS (.icns) show for the program, drawn from an SVG in several sizes.</summary>
internal static class ProgramIcon
{
    private static readonly int[] s_windowsSizes = [16, 32, 48, 256];
    private static readonly (int size, string name)[] s_macSizes = [(128, "ic07"), (256, "ic08"), (512, "ic09")];

    public static void Write(string svg, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var drawing = new SKSvg();
        using var picture = drawing.Load(svg) ?? throw new InvalidDataException($"{svg} cannot be read as SVG.");
        File.WriteAllBytes(file, Path.GetExtension(file) == ".ico"
            ? ForWindows([.. s_windowsSizes.Select(size => (size, Draw(picture, size)))])
            : ForMac([.. s_macSizes.Select(one => (one.name, Draw(picture, one.size)))]));
    }

    private static byte[] Draw(SKPicture picture, int size)
    {
        using var surface = SKSurface.Create(new SKImageInfo(size, size));
        surface.Canvas.Scale(size / Math.Max(picture.CullRect.Width, picture.CullRect.Height));
        surface.Canvas.DrawPicture(picture);
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>A list of where each PNG lies, then the PNGs. All numbers have their low byte first.</summary>
    private static byte[] ForWindows((int size, byte[] png)[] pictures)
    {
        var stream = new MemoryStream();
        var writer = new BinaryWriter(stream);
        Shorts(0, 1, pictures.Length);
        var offset = 6 + 16 * pictures.Length;
        foreach (var (size, png) in pictures)
        {
            writer.Write([(byte)size, (byte)size, (byte)0, (byte)0]); // 256 is written as 0
            Shorts(1, 32);
            writer.Write(png.Length);
            writer.Write(offset);
            offset += png.Length;
        }
        foreach (var (_, png) in pictures)
            writer.Write(png);
        return stream.ToArray();

        void Shorts(params ReadOnlySpan<int> numbers)
        {
            foreach (var number in numbers)
                writer.Write((short)number);
        }
    }

    /// <summary>Each PNG behind its name and length. All numbers have their high byte first.</summary>
    private static byte[] ForMac((string name, byte[] png)[] pictures)
    {
        var stream = new MemoryStream();
        Head("icns", pictures.Sum(static one => 8 + one.png.Length));
        foreach (var (name, png) in pictures)
        {
            Head(name, png.Length);
            stream.Write(png);
        }
        return stream.ToArray();

        void Head(string name, int length)
        {
            var head = new byte[8];
            Encoding.ASCII.GetBytes(name, head);
            BinaryPrimitives.WriteInt32BigEndian(head.AsSpan(4), 8 + length);
            stream.Write(head);
        }
    }
}
