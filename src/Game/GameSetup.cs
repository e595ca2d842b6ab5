/*
 * Hands the framework what only this game can supply: a catalogue of its types, readers that turn
 * the nodes of a world into values, condition keys, and work to be done around the first scene.
 * Apply registers all of it in one pass. The private methods and the nested catalogue are reached
 * later, through StartUp, ValueReader and TypeCatalog.
 */
using FastSerializer;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.Utility;
using LanguageLocalization.Core;

namespace Framework;

/// <summary>What the layer below must know of this game before anything is loaded. Calling it twice changes nothing.</summary>
public static class GameSetup
{
    public static void Apply()
    {
        GameLayers.Register();
        TypeCatalog.Current = new GeneratedTypes();
        StartUp.BeforeFirstScene(LeaveNewerSavesAlone);
        StartUp.BeforeFirstScene(Localization.SelectFirstLanguage);
        StartUp.BeforeFirstScene(RuntimeShaderUtilities.Setup);
        StartUp.BeforeFirstScene(DebuggerPanel.DevelopmentInitializer);
        StartUp.BeforeFirstScene(DebuggerPanel.LocalizataionInitializer);
        ValueReader.Teach(ListenerNotation.Read);
        ValueReader.Teach(ListenerNotation.FindAny);
        ValueReader.Teach(ReadHolder);
        ValueReader.Teach(ReadType);
        ValueReader.Teach(static (node, _) => ConditionNotation.ReadBlock(node));
        ValueReader.Teach(static (node, _) => ConditionNotation.ReadModule(node));
        // A node that says "kitchen" gives a reference made from "kitchen" and "scenes/kitchen",
        // so the text must leave out the folder.
        ValueReader.Teach<RuntimeSceneReference>(static (node, _) => new RuntimeSceneReference(node.AsText(), "scenes/" + node.AsText()));
        ConditionKeys.AddPresence<CharacterController>("is_character", ConditionKeys.Reach.AlsoAbove);
        ConditionKeys.AddPresence<CharacterMannequin>("is_mannequin", ConditionKeys.Reach.AlsoAbove);
        KitchenKeys.Add();
        PlantKeys.Add();
        HandlingKeys.Add();
        StartUp.AfterFirstScene(Logger.SetInstance);
    }

    /// <summary>In time for the services, which write into the player's folder long before there is a room.</summary>
    private static void LeaveNewerSavesAlone()
    {
        const string saves = "family-saves";
        var resources = Stage.Current.Resources;
        // Get may be taken as not null only because Has was asked first; without the resource the
        // step is skipped.
        if (resources.Has<SaveManager>(saves)) resources.Get<SaveManager>(saves)!.LeaveNewerSavesAlone();
    }

    /// <summary>Where a thing belongs: the path of an object that can hold it.</summary>
    private static RComponent ReadHolder(WorldNode node, ValueReader reader)
    {
        // A node that leads to no GameObject gives an empty RComponent and no error. Only an
        // object that was found but has no holder that is a Component fails.
        if (reader.Find(node, typeof(GameObject)) is not GameObject holder) return new RComponent();

        return new RComponent
        {
            StoredComponent = holder.Get<IHoldGameObject>() as Component ?? throw node.Error($"\"{holder.Name}\" is neither a socket nor a surface"),
        };
    }

    private static SerializableType ReadType(WorldNode node, ValueReader reader) =>
        new() { SerializedType = TypeCatalog.FindWritten(node.AsText(), typeof(Object), node) };

    private sealed class GeneratedTypes : ITypeCatalog
    {
        /// <summary>
        /// Worked out anew at each enumeration; OfType drops the places for which TypeAt gives
        /// null.
        /// </summary>
        public IEnumerable<Type> All =>
            GeneratedCode.All.SelectMany(static code => Enumerable.Range(0, code.TypeIds.Length).Select(code.TypeAt)).OfType<Type>();

        public Type? Find(string fullName) => TypeTable.FromName(fullName);

        /// <summary>
        /// Throws the same exception in two cases: the type is in no table, or CreateAt gives null
        /// for its place.
        /// </summary>
        public object Create(Type type) =>
            TypeTable.Find(type) is { } place && place.Code.CreateAt(place.Index) is { } made
                ? made
                : throw new ArgumentException($"{type} cannot be created from nothing.", nameof(type));
    }
}
