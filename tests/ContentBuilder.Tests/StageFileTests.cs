using System.Reflection;
using ContentBuilder.Stages;

namespace ContentBuilder.Tests;

public sealed class StageFileTests : IDisposable
{
    private const string Song = "ninety-nine-stairs";

    private static readonly string Content = Path.Combine(
        typeof(StageFileTests).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().First(entry => entry.Key == "Content").Value!, "..", "..", "content");

    private readonly string spoilt = Path.GetTempFileName();

    public void Dispose() => File.Delete(spoilt);

    /// <summary>What a stage can say and the game would leave out stops the build.</summary>
    [Theory]
    [InlineData("\"start\": [", "\"startMusic\": \"Audio/hub\", \"lose\": [", "startMusic")]
    [InlineData("\"spark\": \"matches\"", "\"spark\": \"torches\"", "torches")]
    [InlineData("\"spark\": \"matches\"", "\"sparks\": \"matches\"", "sparks")]
    [InlineData("videos/lights-out", "videos/lights-on", "lights-on")]
    [InlineData("\"title\": [\"The lamp is lit\"", "\"dialogue\": true, \"title\": [\"The lamp is lit\"", "a piece")]
    [InlineData("\"title\": [\"The lamp is lit\"", "\"sprite\": \"menus/lock\", \"title\": [\"The lamp is lit\"", "sprite")]
    [InlineData("\"when\": \"hit\"", "\"dropsNote\": true, \"when\": \"hit\"", "dropsNote")]
    [InlineData("\"endMusic\"", "\"filmSings\": true, \"endMusic\"", "filmSings")]
    [InlineData("\"at\": \"last\", \"count\"", "\"at\": \"round\", \"count\"", "counter")]
    [InlineData("\"endMusic\"", "\"medley\": [{ \"at\": \"light\", \"stage\": \"at-sea\" }], \"endMusic\"", "at-sea")]
    [InlineData("\"endMusic\"", "\"medley\": [{ \"at\": \"light\", \"stage\": \"at-the-docks\" }, { \"at\": \"round\", \"stage\": \"at-the-docks\" }], \"endMusic\"", "medley")]
    [InlineData("\"endMusic\"", "\"noteMapping\": [], \"endMusic\"", "noteMapping")]
    public void WhatAStageCannotDoIsRefused(string right, string wrong, string named)
    {
        string text = File.ReadAllText(Path.Combine(Content, "songs", Song, "stage.json"));
        File.WriteAllText(spoilt, text);
        Check();
        Assert.Contains(right, text);
        File.WriteAllText(spoilt, text.Replace(right, wrong));
        Assert.Contains(named, Assert.ThrowsAny<Exception>(Check).Message);

        void Check() => new StageCheck(Content, Song, spoilt, StagePlan.ReadStage(Content, Song, spoilt)).Run();
    }
}
