namespace Kelvo.Save;

/// <summary>A list or record that this program does not understand. It is carried along as it was read.</summary>
public sealed class UnknownPart
{
    internal byte[] bytes { get; init; } = [];
}

internal sealed class UnknownPartFormatter : Formatter<UnknownPart?>
{
    public override void Write(RecordWriter writer, UnknownPart? value)
    {
        if (value == null)
            writer.Write(-1);
        else
            value.bytes.CopyTo(writer.Append(value.bytes.Length));
    }

    public override UnknownPart? Read(ref RecordReader reader)
    {
        if (reader.EnterPart() is not { } part)
            return null;
        var rest = reader.Take(part.end - reader.position);
        reader.LeavePart(part);
        return new() { bytes = [.. BitConverter.GetBytes(part.end - part.start), .. rest] };
    }
}
