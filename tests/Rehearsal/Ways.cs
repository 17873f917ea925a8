/*
 * Tell searches breadth-first from the hand's position, one arrow press at a time, and so finds a
 * way with the fewest presses to each point it reaches. The resulting map from screen points to
 * key names is then held against the buttons and things on the screen. Trigger areas are only
 * listed, with their tag and centre. Everything goes to the console.
 */
namespace Rehearsal;

using Kelvo.Input;

/// <summary>How players without a pointer get about on a screen.</summary>
internal static class Ways
{
    private static readonly (string name, Vector2 direction)[] s_arrows = [("up", Vector2.UnitY), ("down", -Vector2.UnitY), ("left", -Vector2.UnitX), ("right", Vector2.UnitX)];

    /// <summary>Tells how many presses each button is away from the hand, and which no arrow reaches.</summary>
    public static void Tell()
    {
        var start = InputManager.instance.screenPosition;
        Console.WriteLine($"HAND {start}{(InputManager.isExistAndActive ? "" : ", not seen")}{(InputManager.instance.hand.isGuided ? ", where a lesson points" : "")}");
        // Each key name is added behind a space, so a way of two steps reads " up left" and fits
        // straight after the colon when printed.
        var (presses, open) = (new Dictionary<Vector2, string> { [start] = "" }, new Queue<Vector2>([start]));
        // The queue takes up shorter ways first, and TryAdd keeps the first entry. A point reached
        // again is not queued again, which ends the search where arrows lead in a circle.
        while (open.TryDequeue(out var from))
            foreach (var (name, direction) in s_arrows)
                if (ButtonSteering.FindNext(from, direction) is { place: var to } next && (next.button == null || UIUtility.IsGUIHit(to, next.button)) && presses.TryAdd(to, $"{presses[from]} {name}"))
                    open.Enqueue(to);
        // The lookup needs the exact centre: a way counts only if FindNext gave that very point.
        foreach (var button in Pressables.FindButtons().Where(static button => UIUtility.IsGUIHit(button.screenRect.center, button.sceneObject)))
            Console.WriteLine($"WAY {PathOf(button)}:{(presses.TryGetValue(button.screenRect.center, out var way) ? way : " no arrow leads there")}");
        foreach (var thing in Pressables.things.Where(static thing => !thing.isPassing).Cast<Component>())
            if (thing.Find<Collider>() is { } body && Pressables.FindPlace(body) is { } seen)
                Console.WriteLine($"THING {PathOf(thing.transform)}:{(presses.TryGetValue(seen, out var way) ? way : " no arrow leads there")}");
        foreach (var place in TriggerArea.all.Where(static place => place.tag != ""))
            Console.WriteLine($"PLACE {PathOf(place.transform)} {place.tag} {place.screenRect.center}");
    }

    private static string PathOf(Engine.Transform element) => element.parent is { } parent ? $"{PathOf(parent)}/{element.sceneObject.name}" : element.sceneObject.name;
}
