/*
 * Turns each linked hit object to its starting direction and launches it with a tween, then is
 * done. The callback adds the step ahead and the rise or fall of each frame, and homing bends the
 * path. The vertical speed is kept in linked.gravity, the rest in captured locals.
 */
namespace Kelvo.Battle.Skill.Command;

using DirectionType = SkillCommandData_MoveDirection.DirectionType;

/// <summary>Sends hit objects off in a direction, along the ground or in an arc.</summary>
public sealed class SkillCommand_MoveDirection : SkillCommandExecutor<SkillCommandData_MoveDirection>
{
    protected override bool Execute(SkillCommandData_MoveDirection data, ExecuteArgs args)
    {
        // Other direction types move nothing and count as done.
        if (data.directionType is not (DirectionType.Relative or DirectionType.Absolute))
            return true;
        var homing = new Homing(args, data.homingAngularSpeedY);
        var distance = args.StretchDistance(data.distance);
        foreach (var linked in LinkedObjects.Find(args, header))
            Start(data, linked, distance, homing);
        return true;
    }

    private void Start(SkillCommandData_MoveDirection data, SkillObjectBase linked, float distance, Homing homing)
    {
        var transform = linked.transform;
        // Relative starts from where the object looks, Absolute from the world's Z axis;
        // data.angle is added to either.
        var ahead = data.directionType == DirectionType.Relative ? transform.forward : Vector3.UnitZ;
        var turn = Rotations.Look(Vector3.Transform(ahead, Rotations.Euler(0, data.angle, 0)));
        transform.rotation = turn;
        // The effects are turned one by one to the same rotation.
        foreach (var effect in linked.controlEffects)
            effect.transform.rotation = turn;

        Tweens.Cancel(linked.tweenID);
        // Holds the current upward speed, not an acceleration. A jumpSpeed of 0.2 rises at 6 a
        // second; with a gravity of 0.2 it loses 6 each second and turns to falling after one.
        linked.gravity = data.jumpSpeed * Homing.RATES_PER_SECOND;
        var turnRate = data.angularSpeedY + Homing.Stray(data.angularSpeedYRandomRange);
        var previous = 0f;
        linked.tweenID = Tweens.Value(linked, 0, distance, header.life, way =>
        {
            transform.localRotation *= Homing.TurnAboutY(turnRate, Time.delta);
            var target = homing.FindTarget(transform);
            var step = homing.HasArrived(target, transform) ? 0 : way - previous;
            // Taken before homing turns the object, so a turn toward the target shows in the next
            // frame's step. At the target only the step ahead stops; rise and fall go on.
            var move = transform.forward * step + new Vector3(0, Time.delta * linked.gravity, 0);
            linked.gravity -= Time.delta * data.gravity * Homing.RATES_PER_SECOND;
            if (target != null)
                transform.rotation = Rotations.Look(homing.Turn(target, transform, transform.forward, Time.delta));
            transform.position += move;
            previous = way;
        }, data.easing, data.isDelete ? () => linked.OnFinish(immediately: false) : null).id;
    }
}
