namespace Kelvo.Battle;

/// <summary>
/// What falls over a whole place, wherever the camera looks. It is made of squares that are all alike: those that the camera leaves
/// behind lie ahead of it again, and nobody sees them move.
/// </summary>
public sealed class Weather : Component
{
    private const int SQUARES = 3;

    /// <summary>What falls on one square, over and over.</summary>
    [Authored] private Template m_square;

    [Authored] private float m_width = 40;

    protected override void OnCreated()
    {
        for (var i = 0; i < SQUARES * SQUARES; i++)
        {
            var square = SceneObject.Copy(m_square, transform);
            square.transform.localPosition = new((i % SQUARES - SQUARES / 2) * m_width, 0, (i / SQUARES - SQUARES / 2) * m_width);
            square.Get<Animator>().Play(Crc32.Of("Start"));
        }
    }

    protected override void OnLateUpdate()
    {
        if (EngineCamera.main is not { } camera || camera.transform.forward.Y >= 0)
            return;
        var (eye, forward) = (camera.transform.position, camera.transform.forward);
        var middle = eye - forward * (eye.Y / forward.Y);
        transform.position = new(MathF.Round(middle.X / m_width) * m_width, 0, MathF.Round(middle.Z / m_width) * m_width);
    }
}
