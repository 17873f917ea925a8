/*
 * Starts one tween for each linked hit object and is done at once; the flight goes on in the
 * tween's callback. In each frame an object spins, looks for a target, turns toward it and then
 * steps along its new forward direction. Homing is shared by all objects of the call, while spin
 * and way covered belong to each one.
 */
namespace Kelvo.Battle.Skill.Command;

/// <summary>Flies hit objects ahead, each the way it looks.</summary>
public sealed class SkillCommand_Move : SkillCommandExecutor<SkillCommandData_Move>
{
    /// <summary>The spin grows by its first value so often, however many frames that is.</summary>
    private const float GROWTHS_PER_SECOND = 60;

    protected override bool Execute(SkillCommandData_Move data, ExecuteArgs args)
    {
        var homing = new Homing(args, data.homingAngularSpeedY);
        var distance = args.StretchDistance(data.distance);
        foreach (var linked in LinkedObjects.Find(args, header))
            Start(data, linked, distance, homing);
        return true;
    }

    private void Start(SkillCommandData_Move data, SkillObjectBase linked, float distance, Homing homing)
    {
        // SkillCommand_MoveDirection uses the same tweenID. An older flight left running would add
        // its steps to this one.
        Tweens.Cancel(linked.tweenID);
        var turnStep = data.angularSpeedY + Homing.Stray(data.angularSpeedYRandomRange);
        var turnRate = turnStep;
        var previous = 0f;
        linked.tweenID = Tweens.Value(linked, 0, distance, header.life, way =>
        {
            // Without the test for 0, an object with no spin would be raised to a positive limit
            // below and begin to turn.
            if (Time.delta > 0 && turnRate != 0)
            {
                // It spins ever faster, up to a limit.
                turnRate += turnStep * Time.delta * GROWTHS_PER_SECOND;
                // With a step of 2 and a limit of 5, frames of 1/60 second give 4, then 5. A
                // negative step runs down to its limit instead: -2 and -5 give -4, then -5.
                turnRate = turnStep > 0 ? MathF.Min(turnRate, data.angularSpeedYMax) : MathF.Max(turnRate, data.angularSpeedYMax);
            }
            var transform = linked.transform;
            transform.localRotation *= Homing.TurnAboutY(turnRate, Time.delta);

            var target = homing.FindTarget(transform);
            var step = homing.HasArrived(target, transform) ? 0 : way - previous;
            if (target != null)
                transform.rotation = Rotations.Look(homing.Turn(target, transform, transform.forward, Time.delta));
            transform.position += transform.forward * step;
            // Advances at the target too, so the way not taken there is dropped.
            previous = way;
        }, data.easing, data.isDelete ? () => linked.OnFinish(immediately: false) : null).id;
    }
}
