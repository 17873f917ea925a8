namespace Kelvo.Sound;

public static class EventIDExtension
{
    /// <summary>Lets the event be heard, from where the object is or, without one, from where the camera is.</summary>
    public static void Post(this EventID eventID, SceneObject? gameObject = null) => SoundManager.instance.PostEvent(eventID, gameObject);

    /// <summary>Stays silent if the object goes before the delay is over.</summary>
    public static void Post(this EventID eventID, float delaySecond, SceneObject? gameObject = null) =>
        SoundManager.instance.PostEvent(eventID, delaySecond, gameObject);
}
