/*
 * Keeps one object of optionObjs active and moves the choice by buttons or by SetCurrentSelection.
 * The public methods decide whether a move is allowed and then go through Select, which stores the
 * index before it refreshes the options and arrows that depend on it. Start takes optionCount from
 * the array, binds the buttons and picks the first option.
 */
namespace Bopster;

/// <summary>A row of options of which one is shown, with buttons to the next and the previous one.</summary>
public sealed class CustomSelectOptionUI : Component
{
    public int currentIndex = -1;
    public int optionCount;

    /// <summary>The row has no ends.</summary>
    public bool isCircleLoop;

    public SceneObject[] optionObjs = [];
    public Button btnNext = null!;
    public Button btnPrevious = null!;

    /// <summary>The option itself; it steps forward as well.</summary>
    public Button? btnSelection;

    /// <summary>Called with the new index after a step forward.</summary>
    public Action<int>? onNextAction;
    public Action<int>? onPreviousAction;

    public int GetCurrentSelection() => currentIndex;

    /// <summary>
    /// An index that is out of range or already current is ignored; neither callback is raised from
    /// here.
    /// </summary>
    public void SetCurrentSelection(int index)
    {
        if (index >= 0 && index < optionCount && index != currentIndex)
        {
            Select(index);
        }
    }

    public void Next()
    {
        if (optionCount > 0 && (isCircleLoop || currentIndex < optionCount - 1))
        {
            // With 3 options, index 2 goes to 3 % 3 = 0; without the loop the condition above
            // stops at 2.
            Select((currentIndex + 1) % optionCount);
            onNextAction?.Invoke(currentIndex);
        }
    }

    public void Previous()
    {
        if (optionCount > 0 && (isCircleLoop || currentIndex > 0))
        {
            // From index 0 a loop of 3 options goes to 2.
            Select(currentIndex > 0 ? currentIndex - 1 : optionCount - 1);
            onPreviousAction?.Invoke(currentIndex);
        }
    }

    public void ShowCurrentOption()
    {
        for (int i = 0; i < optionCount; i++)
        {
            optionObjs[i].SetActive(i == currentIndex);
        }
    }

    public void UpdateArrowButtons()
    {
        // In a loop both directions stay possible, so the arrows are left as they are.
        if (!isCircleLoop)
        {
            btnNext.Object.SetActive(currentIndex < optionCount - 1);
            btnPrevious.Object.SetActive(currentIndex > 0);
        }
    }

    protected override void Start()
    {
        optionCount = optionObjs.Length;
        Bind(btnNext, Next);
        Bind(btnPrevious, Previous);
        if (btnSelection is not null)
        {
            Bind(btnSelection, Next);
        }

        // Passes because currentIndex starts at -1 by default; with no options it does nothing.
        SetCurrentSelection(0);
    }

    private static void Bind(Button button, Action action)
    {
        button.Added.Clear();
        button.Added.Add(action);
    }

    private void Select(int index)
    {
        currentIndex = index;
        ShowCurrentOption();
        UpdateArrowButtons();
    }
}
