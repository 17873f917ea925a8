namespace Kelvo.Intro;

/// <summary>What the steps of the arrival move.</summary>
public sealed record ArriveIslandData(Animator? shipAnimator, Animator? cameraAnimator) : IUserData;
