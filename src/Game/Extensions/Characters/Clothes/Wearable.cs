using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>The socket handler of things that are worn as they are: shoes, glasses, wigs.</summary>
public class Wearable : DraggableSocketHandler;

/// <summary>The socket handler of hats.</summary>
public class WearableHat : Wearable;
