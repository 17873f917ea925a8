/*
 * Moves the user over a distance during header.life. Execute only starts a tween and is done in
 * the same frame; the tween's callback then carries the body on, frame by frame, and StopMove runs
 * at its end. Direction, turn rate and the way covered so far live in the captured locals, so each
 * use has its own.
 */
namespace Kelvo.Battle.Skill.Command;

/// <summary>Carries the user itself. Its agent is asked again only when it has arrived.</summary>
public sealed class SkillCommand_CharaMove : SkillCommandExecutor<SkillCommandData_CharaMove>
{
    private const float PIECE_SECOND = 1f / 60;

    protected override bool Execute(SkillCommandData_CharaMove data, ExecuteArgs args)
    {
        var body = args.owner.Get<CharacterComponent>();
        var transform = body.transform;
        // Ends a move that is still under way before the new tween takes over moveTweenID.
        body.StopMove();

        var homing = new Homing(args, data.homingAngularSpeedY);
        var direction = Vector3.Transform(
            transform.forward with { Y = 0 }, Rotations.Euler(0, data.angleY + Homing.Stray(data.randomRangeAngleY), 0));
        var turnRate = data.angularSpeedY + Homing.Stray(data.angularSpeedYRandomRange);
        var previous = 0f;
        body.moveTweenID = Tweens.Value(args.owner, 0, data.distance, header.life, way =>
        {
            var target = homing.FindTarget(transform);
            // In pieces: its curve would be the wider, the slower the frames are.
            var pieces = Math.Max(1, (int)MathF.Round(Time.delta / PIECE_SECOND));
            // A frame of 1/30 second gives 2 pieces, each with half the way and half the turn.
            for (var piece = 0; piece < pieces; piece++)
            {
                if (!homing.HasArrived(target, transform))
                    transform.position = Navigation.Carry(transform.position, transform.position + direction * (way - previous) / pieces);
                transform.rotation = Rotations.Look(direction, transform.up);
                direction = homing.Turn(target, transform, Vector3.Transform(direction, Homing.TurnAboutY(turnRate, Time.delta / pieces)), Time.delta / pieces);
            }
            // Also counted while the body waits at its target, so that way is lost and not made up
            // in a leap later.
            previous = way;
        }, data.easing, body.StopMove).id;
        return true;
    }
}
