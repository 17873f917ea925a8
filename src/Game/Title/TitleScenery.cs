namespace Kelvo.Title;

/// <summary>The islet behind the logo, with those who are at home there. Every now and then one of them is pleased about something.</summary>
public sealed class TitleScenery : Component
{
    private static readonly int s_joy = Crc32.Of("ISJOY");

    /// <summary>So far to the side nobody sees what drifts: it comes back from the other one.</summary>
    private const float OUT_OF_SIGHT = 160;

    /// <summary>A creature or a thing on the islet.</summary>
    public sealed class Guest
    {
        public required Template template;
        public Vector3 position;

        /// <summary>Degrees away from facing the camera.</summary>
        public float turn;

        public float size = 1;

        /// <summary>Rises and sinks by so much.</summary>
        public float hover;

        /// <summary>Moves to the side, so much a second.</summary>
        public float drift;
    }

    [Authored] private Template m_land;
    [Authored] private Guest[] m_guests = [];
    [Authored] private float m_leastPause = 1.2f;
    [Authored] private float m_mostPause = 3.5f;

    private Transform[] m_placed = [];

    protected override void OnCreated()
    {
        SceneObject.Copy(m_land, transform);
        m_placed = [.. m_guests.Select(guest => SceneObject.Copy(guest.template.prototype, guest.position, Rotations.Euler(0, 180 + guest.turn, 0), transform).transform)];
        for (var i = 0; i < m_placed.Length; i++)
            m_placed[i].localScale *= m_guests[i].size;
        Run(BePleased([.. m_placed.Select(static placed => placed.sceneObject.Find<Animator>()).OfType<Animator>()]));
    }

    protected override void OnUpdate()
    {
        var now = (float)Time.now;
        for (var i = 0; i < m_placed.Length; i++)
        {
            var guest = m_guests[i];
            if (guest.hover != 0 || guest.drift != 0)
                m_placed[i].localPosition = new(MathF.IEEERemainder(guest.position.X + guest.drift * now, 2 * OUT_OF_SIGHT), guest.position.Y + guest.hover * MathF.Sin(now * 1.7f + i), guest.position.Z);
        }
    }

    private async Flow BePleased(Animator[] animators)
    {
        while (animators.Length > 0)
        {
            await Step.Seconds(Rng.Range(m_leastPause, m_mostPause));
            animators[Rng.Range(0, animators.Length)].SetTrigger(s_joy);
        }
    }
}
