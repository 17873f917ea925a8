namespace Kelvo.Intro.Sequence;

/// <summary>One step of the opening, with its settings from content.</summary>
public abstract class SequenceData
{
    protected ControlData controlData { get; private set; } = null!;

    /// <summary>For the steps around the choice of the first friend.</summary>
    protected SelectGlimbleData meadow => controlData.Get<SelectGlimbleData>();

    public void Initialize(ControlData controlData) => this.controlData = controlData;

    /// <summary>The next step begins when this has ended.</summary>
    public abstract Flow Execute();
}
