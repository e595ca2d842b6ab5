/*
 * Runs one routine for as long as a character lies in the socket, and lets a toss decide in each
 * round whether he is heard. The players and the socket are set up after a short wait, and only
 * then do Receive and Remove begin to start and stop the routine. The voice is picked afresh each
 * time a snore begins.
 */
using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>Whoever lies in the socket beside it snores now and then, in a voice that suits him.</summary>
public class CharactersSnoring : Behaviour
{
    private const float TimeToSettle = 0.3f;
    private const float Turn = 5;

    public AudioClip? adultMaleClip;

    /// <summary>For boys of all ages.</summary>
    public AudioClip? malesClip;

    public AudioClip? femalesClip;
    public AudioClip? babyClip;

    private Socket? socket;
    private AudioController? adultMaleAc, malesAc, femalesAc, babyAc;
    private Routine? manageCoroutine;

    /// <summary>
    /// The first character among the things held; empty places and things without one are passed
    /// over. It needs the socket, so it must not be read before SetUp has found it.
    /// </summary>
    private CharacterController? Sleeper =>
        socket!.elements.Select(static held => held.OrNull()?.GetBelow<CharacterController>()).FirstOrDefault(static found => found is not null);

    protected override void WhenStarted() => StartRoutine(SetUp());

    protected override void WhenDestroyed() => socket.StopListening(Receive, Remove);

    private static bool DoPlaySound() => Dice.Shared.Bool();

    private IEnumerator SetUp()
    {
        yield return Wait.Seconds(TimeToSettle);
        (adultMaleAc, malesAc) = (this.KeepSound(adultMaleClip, loops: true), this.KeepSound(malesClip, loops: true));
        (femalesAc, babyAc) = (this.KeepSound(femalesClip, loops: true), this.KeepSound(babyClip, loops: true));
        // The players are made before the watching starts, so the first Receive finds them ready.
        socket = Get<Socket>();
        socket.Watch(Receive, Remove);
    }

    private void Receive(Socket bed, SocketHandlerBase? socketHandlerBase)
    {
        // A second arrival must not start a second routine, and a thing without a character starts
        // none.
        if (manageCoroutine is not { IsRunning: true } && Sleeper is not null) manageCoroutine = StartRoutine(ManageSounds());
    }

    private void Remove(Socket bed, SocketHandlerBase? socketHandlerBase)
    {
        if (Sleeper is not null) return;

        // A stopped routine never reaches its own StopSounds, and the clips loop, so they must be
        // silenced here too.
        manageCoroutine?.Stop();
        StopSounds();
    }

    private IEnumerator ManageSounds()
    {
        while (true)
        {
            // Heads gives 5 seconds of snoring and then 5 of silence; tails gives only the 5 of
            // silence.
            if (DoPlaySound())
            {
                PlaySounds();
                yield return Wait.Seconds(Turn);
            }

            StopSounds();
            yield return Wait.Seconds(Turn);
        }
    }

    private void PlaySounds()
    {
        // The order decides: a baby girl matches the first age case and gets the baby's voice, and
        // Adult is reached only by those who are not female.
        var player = Sleeper switch
        {
            null => null,
            { age: CharacterAge.Baby } => babyAc,
            { gender: CharacterGender.Female } => femalesAc,
            { age: CharacterAge.Adult } => adultMaleAc,
            _ => malesAc,
        };
        player.OrNull()?.Play();
    }

    private void StopSounds()
    {
        // Nobody notes which one plays, so all four are asked.
        foreach (var player in (ReadOnlySpan<AudioController?>)[adultMaleAc, malesAc, femalesAc, babyAc]) player.StopIfPlaying();
    }
}
