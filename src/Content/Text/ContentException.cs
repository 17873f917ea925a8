namespace Content.Text;

/// <summary>A fault after which the rest of the file makes no sense.</summary>
public sealed class ContentException(Place place, string code, string message) : Exception(message)
{
    public readonly Place place = place;
    public readonly string code = code;
}
