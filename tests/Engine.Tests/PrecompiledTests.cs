using System.Runtime;

namespace Engine.Tests;

public class PrecompiledTests
{
    [Fact]
    public void NothingIsLeftToCompileAtTheFirstCall()
    {
        Precompiled.Make(typeof(Singer), typeof(HashSet<Voice>));
        long before = JitInfo.GetCompiledMethodCount(currentThread: true);
        Singer.Perform();
        long after = JitInfo.GetCompiledMethodCount(currentThread: true);
        Assert.Equal(before, after);
    }

    private enum Voice
    {
        Low,
    }

    private class Singer
    {
        private readonly HashSet<Voice> voices = [];

        // Before its caller, as compiling that would make it known.
        protected virtual void Sing()
        {
            Func<Voice> choice = () => voices.Count == 0 ? Voice.Low : default;
            voices.Contains(choice());
        }

        public static void Perform() => new Singer().Sing();
    }
}
