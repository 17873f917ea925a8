namespace Server.Records;

/// <summary>Where a folder lies on a network that is gone, a look at a file may never end. Everybody else goes on all the same.</summary>
internal sealed class Patience(TimeSpan limit)
{
    private Task m_last = Task.CompletedTask;

    /// <exception cref="TimeoutException">It takes too long. Until it has ended everything else fails at once, so that nothing overtakes it.</exception>
    public T Wait<T>(Func<T> work)
    {
        if (!m_last.IsCompleted)
            throw new TimeoutException("The folder has not answered yet.");
        var job = Task.Run(work);
        m_last = job;
        return Task.WaitAny([job], limit) == 0 ? job.GetAwaiter().GetResult() : throw new TimeoutException($"The folder has not answered within {limit.TotalSeconds} s.");
    }
}
