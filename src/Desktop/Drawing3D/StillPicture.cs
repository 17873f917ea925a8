namespace Desktop.Drawing3D;

/// <summary>
/// All that stands still, painted once and then only copied for as long as the camera stands, too. Where the processor draws, that
/// is most of the work of a picture.
/// </summary>
internal sealed class StillPicture
{
    private readonly ViewValues m_view = new();
    private Target? m_picture;
    private int m_things;

    /// <summary>There is something to copy.</summary>
    public bool isPainted { get; private set; }

    /// <summary>Whether camera, light and things are those of the last frame: then the picture will be of use.</summary>
    /// <param name="things">Another number when others stand there.</param>
    public bool Stands(ViewValues view, int things, Target target)
    {
        var isSame = things == m_things && view.IsLike(m_view) && (!isPainted || m_picture!.IsAsLargeAs(target));
        if (isSame)
            return true;
        (m_things, isPainted) = (things, false);
        m_view.Copy(view);
        return false;
    }

    public void Forget() => (m_things, isPainted) = (0, false);

    public void Keep(Target from)
    {
        if (m_picture?.IsAsLargeAs(from) != true)
        {
            m_picture?.Dispose();
            m_picture = new Target(from.width, from.height);
        }
        m_picture.Copy(from);
        isPainted = true;
    }

    public void Show(Target into) => into.Copy(m_picture!);
}
