/*
 * Hooks Filter into the socket's shouldReceiveSocketHandler from creation until destruction.
 * Filter picks one test by limitingType, and for data holders by dataHolderType as well. The test
 * only finds out whether the thing matches an entry of the list in use; Admits then turns that
 * into yes or no by the filtering sense. Names and ages take their sense from filteringType, data
 * holders from dhFiltering.
 */
using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>Makes the socket beside it choosy: by what a thing's data holder says, by its name, or by somebody's age.</summary>
public sealed class SocketLimiter : Behaviour
{
    public LimitingType limitingType;

    /// <summary>For names and ages.</summary>
    public FilteringType filteringType;

    /// <summary>For data holders.</summary>
    public FilteringType dhFiltering;

    public DataHolderType dataHolderType;
    public string[] nameList = [];

    /// <summary>For each name: it must be exactly that. Else it may be a part, in any case.</summary>
    public bool[] nameStrict = [];

    public KeyTag[] keyTagList = [];
    public string[] stringList = [];
    public bool[] boolList = [];
    public int[] intList = [];
    public Color[] colorList = [];
    public CharacterAge[] ageList = [];

    private Socket? socket;

    public enum FilteringType
    {
        Disabled = 0,
        Include = 1,
        Exclude = 2,
    }

    public enum LimitingType
    {
        ByDataHolder = 0,
        ByName = 1,
        ByCharacterAge = 2,
    }

    public enum DataHolderType
    {
        KeyTag = 0,
        String = 1,
        Bool = 2,
        Int = 3,
        Color = 4,
    }

    /// <summary>
    /// The finger's event data plays no part in the answer. A thing without a CharacterController
    /// matches no age.
    /// </summary>
    public bool Filter(SocketHandlerBase socketHandlerBase, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData) => limitingType switch
    {
        LimitingType.ByName => GenericFiltering(nameList.Length, i => HasName(socketHandlerBase, i)),
        LimitingType.ByCharacterAge => GenericFiltering(ageList.Length, i => socketHandlerBase.Get<CharacterController>()?.age == ageList[i]),
        _ => dataHolderType switch
        {
            DataHolderType.KeyTag => DataHolderFiltering<DataHolderKeyTag, KeyTag>(socketHandlerBase, keyTagList),
            DataHolderType.String => DataHolderFiltering<DataHolderString, string>(socketHandlerBase, stringList),
            DataHolderType.Bool => DataHolderFiltering<DataHolderBool, bool>(socketHandlerBase, boolList),
            DataHolderType.Int => DataHolderFiltering<DataHolderInt, int>(socketHandlerBase, intList),
            _ => DataHolderFiltering<DataHolderColor, Color>(socketHandlerBase, colorList),
        },
    };

    protected override void WhenCreated()
    {
        socket = Get<Socket>();
        if (socket is null) Log.Error($"Socket not found for SocketLimiter on <b>{Transform}</b>.", this);
        else socket.shouldReceiveSocketHandler += Filter;
    }

    protected override void WhenDestroyed()
    {
        if (socket != null) socket.shouldReceiveSocketHandler -= Filter;
    }

    /// <summary>
    /// Disabled lets everything in. With intList 1 and 2, a holder that matches 2 is taken under
    /// Include and refused under Exclude.
    /// </summary>
    private static bool Admits(FilteringType sense, bool matches) => sense == FilteringType.Disabled || matches == (sense == FilteringType.Include);

    /// <summary>
    /// A thing without the right holder counts as no match: Include refuses it, Exclude takes it.
    /// </summary>
    private bool DataHolderFiltering<THolder, TValue>(SocketHandlerBase socketHandlerBase, TValue[] values) where THolder : DataHolderBase<TValue> =>
        Admits(dhFiltering, socketHandlerBase.Get<THolder>() is { } holder && Array.Exists(values, holder.ValueExists));

    /// <summary>
    /// An empty list matches nothing, so Include then refuses everything and Exclude takes
    /// everything.
    /// </summary>
    private bool GenericFiltering(int count, Func<int, bool> matches) => Admits(filteringType, Enumerable.Range(0, count).Any(matches));

    /// <summary>
    /// A name beyond the end of nameStrict is compared loosely, so that list may be shorter than
    /// nameList. The strict comparison heeds case.
    /// </summary>
    private bool HasName(Component thing, int index) =>
        nameStrict.ElementAtOrDefault(index) ? thing.Name == nameList[index] : thing.Name.Contains(nameList[index] ?? "", StringComparison.OrdinalIgnoreCase);
}
