/*
 * Pairs a filter on the wearer with the reactions to a thing's five socket moments.
 * CharacterContextualObject tests its modules in array order with Fits, sends the person through
 * the chosen one's two sendTarget events, and then calls the method for the moment. A module
 * stores no person, so listeners of the moment, which get the socket or nothing, must have kept
 * the person from those earlier events.
 */
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

public partial class CharacterContextualObject
{
    /// <summary>What the thing does at the sockets of people of one sort.</summary>
    [Serializable]
    public class Module
    {
        public bool useAge;
        public CharacterAge age;
        public bool useGender;
        public CharacterGender gender;

        /// <summary>Their target is the person.</summary>
        public RawConditions.Block conditions = new();

        public FrameworkEvent SocketEnter = new();
        public FrameworkEvent SocketExit = new();
        public FrameworkEvent SocketReceiving = new();
        public FrameworkEvent SocketReceived = new();
        public FrameworkEvent SocketRemoved = new();

        /// <summary>These two get the person before each of the five moments.</summary>
        public FrameworkEventTransform sendTargetTransform = new();

        public FrameworkEventCharacter sendTargetCharacter = new();

        public event Action<Socket>? OnEnter, OnExit, OnReceiving, OnReceived, OnRemoved;

        /// <summary>
        /// An unticked age or gender lets everybody pass. Null conditions count as a match too,
        /// because the comparison is with false and not with true.
        /// </summary>
        internal bool Fits(CharacterBase character) =>
            (!useAge || age == character.age) && (!useGender || gender == character.gender) && conditions?.Check(null, character.GameObject) != false;

        internal void Enter(Socket socket) => Tell(OnEnter, SocketEnter, socket);

        internal void Exit(Socket socket) => Tell(OnExit, SocketExit, socket);

        internal void Receiving(Socket socket) => Tell(OnReceiving, SocketReceiving, socket);

        internal void Received(Socket socket) => Tell(OnReceived, SocketReceived, socket);

        internal void Removed(Socket socket) => Tell(OnRemoved, SocketRemoved, socket);

        /// <summary>
        /// Listeners in code run before the wired ones.
        /// </summary>
        private static void Tell(Action<Socket>? coded, FrameworkEvent? wired, Socket socket)
        {
            coded?.Invoke(socket);
            wired?.Invoke();
        }
    }

    [Serializable]
    public class FrameworkEventCharacter : FrameworkEvent<CharacterBase>;
}
