/*
 * Casts the number SoundId.Of gives to EventID, declared or not.
 */
namespace Kelvo.Sound;

using Engine.Sound;

public static class EventName
{
    public static EventID GetID(string name) => (EventID)SoundId.Of(name);
}
