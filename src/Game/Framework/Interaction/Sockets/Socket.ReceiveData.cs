namespace Framework.Core.Sockets;

public partial class Socket
{
    /// <summary>How things are placed in a socket, how fast they get there, and what it sounds like.</summary>
    [Serializable]
    public class ReceiveData
    {
        /// <summary>The point to which things snap.</summary>
        public Transform? snapTransform;

        public SnapAxisMode snapAxisX;
        public SnapAxisMode snapAxisY;

        /// <summary>Things larger than the collider keep their near edge inside it.</summary>
        public bool snapAxisOptionX;

        public bool snapAxisOptionY;

        /// <summary>Which point of the thing, from its left edge to its right one, is aligned.</summary>
        public float percentX;

        public float percentY;
        public Vector2 snapOffset;
        public float snapDuration = 0.1f;

        /// <summary>Things straighten up once they have arrived.</summary>
        public bool snapRotation;

        public AnimationCurve? easeCurve = AnimationCurve.EaseInOut(0, 0, 1, 1);
        public AudioClip? receiveSound;
        public float receiveVolume = 1;

        /// <summary>How one axis of a thing's place is found.</summary>
        public enum SnapAxisMode
        {
            /// <summary>Not at all: it stays where it is.</summary>
            None = 0,
            PivotToSocket = 10,

            /// <summary>Its foot on the point.</summary>
            BaseToSocket = 20,
            AlignToSocket = 30,
            AlignToCollider = 40,

            /// <summary>Only as far as needed to lie inside.</summary>
            InsideCollider = 50,
        }

        /// <summary>A copy for one reception; the sounds stay with the socket.</summary>
        public ReceiveData Duplicate() => new()
        {
            snapTransform = snapTransform,
            snapOffset = snapOffset,
            snapDuration = snapDuration,
            easeCurve = easeCurve,
            snapAxisX = snapAxisX,
            snapAxisY = snapAxisY,
            snapAxisOptionX = snapAxisOptionX,
            snapAxisOptionY = snapAxisOptionY,
            percentX = percentX,
            percentY = percentY,
            snapRotation = snapRotation,
        };
    }
}
