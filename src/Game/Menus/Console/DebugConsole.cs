using System.Globalization;
using System.Reflection;

namespace Bopster;

/// <summary>A line for developers to type commands in while the game runs, with the answers above it. F1 opens and closes it.</summary>
public sealed class DebugConsole : Component
{
    private const int Lines = 12;

    private readonly List<Command> commands = [];
    private readonly Queue<string> answers = new();

    public SceneObject panel = null!;
    public InputField line = null!;
    public Text told = null!;

    /// <summary>Adds a command that calls a static method of a type. What is typed after the word becomes its arguments.</summary>
    public void AddCommand(string word, string description, string method, Type type) =>
        commands.Add(new(word, description, type.GetMethod(method, BindingFlags.Public | BindingFlags.Static)!));

    /// <summary>Runs what was typed, and tells what came of it.</summary>
    public string Run(string typed)
    {
        string[] words = typed.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0 || words[0] == "help")
        {
            return string.Join('\n', commands.Select(static c => $"{c.Usage}: {c.Description}"));
        }

        if (commands.Find(c => c.Word == words[0]) is not { } command)
        {
            return $"There is no command \"{words[0]}\". \"help\" lists them.";
        }

        object[] numbers = [.. words.Skip(1).Select(static w => int.TryParse(w, CultureInfo.InvariantCulture, out int number) ? (object)number : w)];
        if (numbers.Length != command.Method.GetParameters().Length || !Array.TrueForAll(numbers, static n => n is int))
        {
            return $"It is written like this: {command.Usage}";
        }

        command.Method.Invoke(null, numbers);
        return $"{command.Description}: done.";
    }

    protected override void Start() => line.Submitted += OnSubmitted;

    protected override void Update()
    {
        if (!InputState.Shared.WasPressed(Key.F1))
        {
            return;
        }

        panel.SetActive(!panel.ActiveSelf);
        if (panel.ActiveSelf)
        {
            line.Focus();
        }
    }

    private void OnSubmitted(string typed)
    {
        foreach (string answer in $"> {typed}\n{Run(typed)}".Split('\n'))
        {
            answers.Enqueue(answer);
        }

        while (answers.Count > Lines)
        {
            answers.Dequeue();
        }

        told.Content = string.Join('\n', answers);
        line.Content = "";
        line.Focus();
    }

    private sealed record Command(string Word, string Description, MethodInfo Method)
    {
        public string Usage => string.Join(' ', [Word, .. Method.GetParameters().Select(static p => $"<{p.Name}>")]);
    }
}
