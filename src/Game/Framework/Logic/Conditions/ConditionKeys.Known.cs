/*
 * Registers condition keys for names, renderers, particles, bodies, sockets, characters and data
 * holders. Each key comes with a lambda that looks at the subject or at a component of it. Those
 * given to AddText, AddInt, AddFloat and AddColor return just the value they read and leave the
 * comparing to others, while those given to Add and AddProperty return the verdict themselves.
 * That is why only the latter have to deal with missing parts and unreadable numbers on their own.
 */
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>Has particles of its own that are drawn and coloured elsewhere.</summary>
public interface IHasParticles
{
    /// <summary>
    /// May be null; particles_color then falls back on a ParticleSystem of the subject itself.
    /// </summary>
    ParticleSystem? Particles { get; }
}

/// <summary>The keys about everything that is known here.</summary>
public static partial class ConditionKeys
{
    private static void AddThings()
    {
        Add("name", RawConditions.compareString, (GameObject subject, ConditionText text, ref Transform? _) =>
            RawConditions.CompareString(subject.Name, text.Value, text.Comparison));
        Add("gameobject_active", RawConditions.compareBoolean, (GameObject subject, ConditionText text, ref Transform? _) =>
            RawConditions.CompareBool(subject.IsActive, text.Comparison));
        AddColor<SpriteRenderer>("renderer_color", static (picture, _) => picture.Color);
        // A renderer without a sprite gives null as its text and does not throw.
        AddText<SpriteRenderer>("renderer_spritename", static (picture, _) => picture.Sprite.OrNull()?.Name);
        // The particles named by IHasParticles go before a ParticleSystem on the subject. With
        // neither the condition fails, whatever the comparison. Only the lower end of the start
        // colour counts: a range from red to blue is judged as red.
        Add("particles_color", RawConditions.compareColor, (GameObject subject, ConditionText text, ref Transform? _) =>
            (subject.Get<IHasParticles>()?.Particles ?? subject.Get<ParticleSystem>()) is { } particles
            && RawConditions.CompareColor(particles.StartColor.min, text.Value, text.Comparison));
        AddFloat<Rigidbody2D>("physics_weight", static (body, _) => body.Mass);
    }

    private static void AddSockets()
    {
        AddPresence<Socket>("is_socket");
        // Asks for the same component as is_socket and differs only in its reach.
        AddPresence<Socket>("has_socket", Reach.AlsoBelow);
        // Each tag is compared on its own and one that fits is enough. Null entries are passed
        // over, and a socket without tags fails whatever the comparison.
        AddProperty<Socket>("socket_tag", RawConditions.compareString, static (socket, text) =>
            Array.Exists(socket.tags, tag => tag is not null && RawConditions.CompareString(tag.Name, text.Value, text.Comparison)));
        AddInt<Socket>("socket_count", static (socket, _) => socket.Count);
    }

    private static void AddCharacters()
    {
        // These two only look at the number, whatever the comparison says.
        AddProperty<ICharacterTraits>("char_gender", RawConditions.compareBoolean,
            static (character, text) => text.TryGetInt(out var value) && (int)character.Gender == value, Reach.AlsoAbove, "enum");
        // The text has to hold the number of the enum value, not its name: 2 asks for Child. A
        // text that gives no whole number fails.
        AddProperty<ICharacterTraits>("char_age", RawConditions.compareBoolean,
            static (character, text) => text.TryGetInt(out var value) && (int)character.Age == value, Reach.AlsoAbove, "enum");
        // A character has one State, so at most one of these three flags holds at a time.
        AddFlag<ICharacterTraits>("char_standing", static character => character.State == CharacterState.Standing, Reach.AlsoAbove);
        AddFlag<ICharacterTraits>("char_sitting", static character => character.State == CharacterState.Sitting, Reach.AlsoAbove);
        AddFlag<ICharacterTraits>("char_sleeping", static character => character.State == CharacterState.Sleeping, Reach.AlsoAbove);
    }

    /// <summary>Reading makes the value the holder's current one and tells its listeners.</summary>
    private static void AddDataHolders()
    {
        // The text's index picks the value within the holder. An empty place gives null here, not
        // an exception.
        AddText<DataHolderKeyTag>("dataholder_keytag", static (holder, text) => holder.GetValue(text.Index).OrNull()?.Name);
        AddText<DataHolderString>("dataholder_string", static (holder, text) => holder.GetValue(text.Index));
        AddFlag<DataHolderBool>("dataholder_bool", static (holder, text) => holder.GetValue(text.Index));
        AddInt<DataHolderInt>("dataholder_int", static (holder, text) => holder.GetValue(text.Index));
        AddFloat<DataHolderFloat>("dataholder_float", static (holder, text) => holder.GetValue(text.Index));
        AddColor<DataHolderColor>("dataholder_color", static (holder, text) => holder.GetValue(text.Index));
    }
}
