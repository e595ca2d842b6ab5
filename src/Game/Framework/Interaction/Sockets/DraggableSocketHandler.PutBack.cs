namespace Framework.Core.Sockets;

/// <summary>A socket that does not let its item go gets it back from the hand.</summary>
public partial class DraggableSocketHandler
{
    /// <summary>How the item sat when a finger found it; none once the socket has let it go, or has it back.</summary>
    private Pose? _kept;

    private Tween _wayBack;

    private void RememberPlace(DownInputData inputData)
    {
        EndWayBack();
        if (CurrentSocket is not { } socket) return;

        _kept = draggableIsTweening
            ? FindGoal(socket)
            : new Pose(Transform.Parent, Transform.LocalPosition, Transform.LocalEulerAngles.z, Transform.LocalScale);
    }

    /// <summary>How an item that is still on its way in will sit.</summary>
    private Pose FindGoal(Socket socket)
    {
        var (angle, scale) = (0f, Vector3.One);
        if (GetTagData(socket) is { } entry)
        {
            if (!socket.receiveData.snapRotation) angle = FindTurn(entry, socket) ?? 0;
            GetEffectValue(entry, EffectModule.Type.Scale, ref scale);
        }

        return new Pose(socket.Transform, _place, angle, scale);
    }

    /// <summary>Grabbed on its way in and not let go: it has arrived, though the finger has it for now.</summary>
    private void EndArrivalInHand()
    {
        if (!draggableIsTweening) return;

        draggableIsTweening = false;
        draggable!.CancelReceivingTransforms();
        ReceivedBySocketEnd();
    }

    private void PutBack(UpInputData inputData)
    {
        // Whoever swallows it has to wait until all have heard of the release.
        if (draggableIsTweening && !_arrival.IsRunning) CallLater(nameof(EndMovement), 0);
        if (HangBack() is { } pose)
        {
            var socket = CurrentSocket!;
            var data = socket.receiveData;
            _wayBack = draggable!.TransformOffset(pose.Place, data.snapDuration, 0, data.easeCurve, null);
            draggable.TransformRotate(pose.Angle, data.snapDuration, 0, data.easeCurve, null);
            draggable.TransformScale(pose.Scale, data.snapDuration, 0, data.easeCurve, null);
            socket.UpdateSorting(socket.elements);
        }

        _kept = null;
    }

    /// <summary>The same at once, for a room that is saved. A finger that goes on takes the item up again.</summary>
    private void PutBackAtOnce()
    {
        EndWayBack();
        if (HangBack() is not { } pose) return;

        if (draggable!.draggableRigidbody2D.OrNull() is { } body) body.Simulated = true;
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (pose.Place, Quaternion.AboutZ(pose.Angle), pose.Scale);
    }

    private void EndWayBack()
    {
        if (!_wayBack.IsRunning) return;

        _wayBack.Kill(complete: true);
        draggable!.CompleteReceivingTransforms();
    }

    /// <summary>None when the item was not dragged away from a socket that holds on to it.</summary>
    private Pose? HangBack()
    {
        if (_kept is not { } pose || CurrentSocket is not { } socket || draggable is not { IsCarried: true }) return null;

        draggable.ComeToRest();
        Transform.SetParent(pose.Parent.OrNull() ?? socket.Transform);
        return pose;
    }

    private readonly record struct Pose(Transform? Parent, Vector3 Place, float Angle, Vector3 Scale);
}
