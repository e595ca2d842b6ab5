namespace Framework.Core;

/// <summary>Names a character.</summary>
public class CharacterTag : ShareableTag;

/// <summary>Names what one game leaves in a room for another.</summary>
public class ShareableRoomTag : ShareableTag;
