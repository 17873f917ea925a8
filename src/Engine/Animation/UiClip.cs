namespace Engine;

using System.Numerics;

/// <summary>What can be made more or less visible as a whole.</summary>
public interface IFadeable
{
    float alpha { get; set; }
}

/// <summary>What can be dyed.</summary>
public interface ITinted
{
    Color color { get; set; }
}

/// <summary>What can show a share of itself, from 0 to 1.</summary>
public interface IFilled
{
    float fillAmount { get; set; }
}

public enum ClipProperty
{
    /// <summary>Units away from the place where the object stands otherwise.</summary>
    X, Y,

    /// <summary>Times its own size.</summary>
    Scale, ScaleX, ScaleY,

    /// <summary>Degrees against the clock.</summary>
    Turn,

    Alpha, Fill,

    /// <summary>Switched on from 0.5 up.</summary>
    Active,

    /// <summary>A share of the way from the first colour of the track to the second.</summary>
    Tint,
}

public sealed class ClipKey
{
    public float time;
    public float value;

    /// <summary>How the value comes here from the key before.</summary>
    public EasingType easing = EasingType.easeOutCubic;
}

public sealed class ClipTrack
{
    /// <summary>Names from the animated object down; the object itself if empty.</summary>
    public string path = "";

    public ClipProperty property;
    public ClipKey[] keys = [];
    public Color from = Color.white;
    public Color to = Color.white;

    internal float ValueAt(float time)
    {
        if (keys.Length == 0)
            return 0;
        var next = 0;
        while (next < keys.Length && keys[next].time <= time)
            next++;
        if (next == 0)
            return keys[0].value;
        if (next == keys.Length)
            return keys[^1].value;
        var (before, after) = (keys[next - 1], keys[next]);
        return before.value + (after.value - before.value) * after.easing.Evaluate((time - before.time) / (after.time - before.time));
    }
}

/// <summary>
/// A small movement of the interface: places, sizes, turns, visibility and colours of an object and what lies below it.
/// Places are offsets, so an object that is laid out anew or moved meanwhile is not pulled back.
/// </summary>
public sealed class UiClip : Motion
{
    public ClipTrack[] tracks = [];

    /// <summary>One moved object. The offset and scale are what clips have added to it so far.</summary>
    private sealed class Target(Transform transform)
    {
        public readonly Transform transform = transform;
        public readonly Vector3 ownScale = transform.localScale;
        public Vector3 offset;
    }

    /// <summary>The objects that any clip has moved on one animator.</summary>
    private sealed class Targets
    {
        public readonly Dictionary<string, Target?> byPath = [];
    }

    public override void Apply(Animator animator, float seconds)
    {
        foreach (var track in tracks)
            Apply(animator, track, seconds);
    }

    /// <summary>The clip is broken off: what the next one does not move would stay halfway.</summary>
    internal void Finish(Animator animator, Motion? next)
    {
        foreach (var track in tracks)
            if (next is not UiClip clip || !clip.Moves(track))
                Apply(animator, track, restsAt);
    }

    private bool Moves(ClipTrack same)
    {
        foreach (var track in tracks)
            if (track.path == same.path && track.property == same.property)
                return true;
        return false;
    }

    private void Apply(Animator animator, ClipTrack track, float seconds)
    {
        var targets = animator.Remember(static _ => new Targets());
        if (!targets.byPath.TryGetValue(track.path, out var target))
            targets.byPath[track.path] = target = Find(animator, track.path);
        if (target != null && target.transform.sceneObject.IsAlive())
            Apply(track, track.ValueAt(seconds), target);
    }

    private Target? Find(Animator animator, string path)
    {
        var found = path.Length == 0 ? animator.transform : animator.transform.FindChild(path);
        if (found == null)
            Log.Warning($"Clip '{name}' moves '{path}', which '{animator.sceneObject.path}' lacks. Correct the track or name the child so.");
        return found == null ? null : new(found);
    }

    private static void Apply(ClipTrack track, float value, Target target)
    {
        var transform = target.transform;
        switch (track.property)
        {
            case ClipProperty.X:
                Shift(target, target.offset with { X = value });
                break;
            case ClipProperty.Y:
                Shift(target, target.offset with { Y = value });
                break;
            case ClipProperty.Scale:
                SetScale(transform, target.ownScale * value);
                break;
            case ClipProperty.ScaleX:
                SetScale(transform, transform.localScale with { X = target.ownScale.X * value });
                break;
            case ClipProperty.ScaleY:
                SetScale(transform, transform.localScale with { Y = target.ownScale.Y * value });
                break;
            case ClipProperty.Turn:
                var turn = Rotations.Euler(0, 0, value);
                if (transform.localRotation != turn)
                    transform.localRotation = turn;
                break;
            case ClipProperty.Alpha when ((IFadeable?)transform.sceneObject.Find<CanvasGroup>() ?? transform.sceneObject.Find<IFadeable>()) is { } fadeable && fadeable.alpha != value:
                fadeable.alpha = value;
                break;
            case ClipProperty.Fill when transform.sceneObject.Find<IFilled>() is { } filled && filled.fillAmount != value:
                filled.fillAmount = value;
                break;
            case ClipProperty.Active:
                transform.sceneObject.SetActive(value >= 0.5f);
                break;
            case ClipProperty.Tint when transform.sceneObject.Find<ITinted>() is { } tinted:
                var color = Color.Lerp(track.from, track.to, value);
                if (tinted.color != color)
                    tinted.color = color;
                break;
        }
    }

    private static void Shift(Target target, Vector3 offset)
    {
        if (target.transform is RectTransform element)
        {
            element.shift = new(offset.X, offset.Y);
            target.offset = offset;
            return;
        }
        if (offset == target.offset)
            return;
        target.transform.localPosition += offset - target.offset;
        target.offset = offset;
    }

    private static void SetScale(Transform transform, Vector3 scale)
    {
        if (transform.localScale != scale)
            transform.localScale = scale;
    }
}
