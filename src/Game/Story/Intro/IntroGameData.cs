namespace Kelvo.GameSystem;

/// <summary>How far the intro has come in this run of the program.</summary>
public sealed class IntroGameData
{
    public IntroManager.Seq seq { get; private set; }

    public void Progress() => seq++;

    /// <summary>Only the choice of a first friend is left.</summary>
    public void SkipArrival() => seq = IntroManager.Seq.SelectGlimble;

    public void Finish() => seq = IntroManager.Seq.Finish;
    public bool IsFirst() => seq < IntroManager.Seq.ArriveIsland;
    public bool IsFinished() => seq > IntroManager.Seq.SelectGlimble;
}
