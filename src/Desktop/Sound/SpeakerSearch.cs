namespace Desktop.Sound;

using Engine;
using Engine.Sound;

/// <summary>
/// Finds the device on which the game is heard. Where there is none, or it is pulled out, the game plays on in silence until one
/// comes. Looking for it may take a while, so a thread beside the game does it.
/// </summary>
internal sealed class SpeakerSearch : IDisposable
{
    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(3);

    private SpeakerOutput? m_speaker;
    private Task<SpeakerOutput?>? m_search = SoundServer.Join();
    private bool m_isMissed;

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (m_speaker is { isLost: true } lost)
        {
            Log.Info("The sound device has gone; the game plays on in silence until one comes.");
            (m_speaker, m_isMissed, Sounds.output) = (null, true, new SilentOutput());
            m_search = Search(lost);
        }
        if (m_search is not { IsCompleted: true })
            return;
        if (m_search.Exception is { } error)
        {
            Log.Error(error, "Looking for a sound device"); // nobody loses a game for that
            m_search = null;
            return;
        }

        m_speaker = m_search.Result;
        m_search = m_speaker == null ? Search(null) : null;
        if (m_speaker != null)
            Sounds.output = m_speaker;
        if (m_isMissed == (m_speaker == null))
            return;
        m_isMissed = m_speaker == null;
        Log.Info(m_isMissed ? "There is no sound device; the game plays on in silence until one comes." : "There is a sound device now.");
    }

    private static async Task<SpeakerOutput?> Search(SpeakerOutput? lost)
    {
        if (lost != null)
            await SoundServer.Leave(lost);
        await Task.Delay(s_pause);
        return await SoundServer.Join();
    }

    /// <summary>Nobody waits for a search that is still under way, nor for long when the sound server has just ended: a logout ends both.</summary>
    public void Dispose()
    {
        if ((m_speaker ?? (m_search is { IsCompletedSuccessfully: true } ? m_search.Result : null)) is { } speaker)
            SoundServer.Leave(speaker).Wait(s_pause);
    }
}
