using BenchmarkDotNet.Attributes;
using Engine;
using Engine.Audio;

namespace Bopster.Bench;

/// <summary>What a player waits for who brings a song: it is decoded, and its beats are found.</summary>
public class HearingBeats
{
    private readonly string song = Folders.Content().PathOf("Audio/rain-check_Inst.ogg")!;

    [Benchmark]
    public int ASongOfAMinuteAndAHalf() => BeatTracker.Find(Novelty.Of(AudioClip.Open(song))).Count;
}
