namespace Platform;

/// <summary>What the game may do on this computer.</summary>
public interface IPermissions
{
    bool Has(string permission);

    /// <summary>Refused, and not to be asked for again.</summary>
    bool IsBlocked(string permission);

    /// <summary>The answer comes in a later frame.</summary>
    void Request(string permission, Action<PermissionAnswer> whenAnswered);
}

public enum PermissionAnswer
{
    Deny,
    Allow,
    DenyForGood,
}

/// <summary>Goes by the settings. Where they leave it to the player, it asks, and keeps the answer where no reset finds it.</summary>
internal sealed class SetPermissions(PermissionSetting setting, string folder) : IPermissions
{
    private PlainPanel? _dialog;
    private Action<PermissionAnswer>? _whenAnswered;

    private Preferences Answers => field ??= new Preferences(Path.Combine(folder, "permissions.json"));

    public bool Has(string permission) => AnswerTo(permission) == PermissionAnswer.Allow;

    public bool IsBlocked(string permission) => AnswerTo(permission) == PermissionAnswer.DenyForGood;

    public void Request(string permission, Action<PermissionAnswer> whenAnswered)
    {
        var answer = AnswerTo(permission);
        if (setting != PermissionSetting.Ask || answer != PermissionAnswer.Deny)
        {
            Afterwards.Of(Task.CompletedTask, () => whenAnswered(answer));
            return;
        }

        _whenAnswered = whenAnswered;
        if (_dialog is not null) return;

        _dialog = new PlainPanel("Permission dialog", $"May {Stage.Current.Scenes.Game?.Title ?? "this game"} keep files on this computer?");
        _dialog.AddButton("Allow", () => Answer(permission, PermissionAnswer.Allow));
        _dialog.AddButton("Deny", () => Answer(permission, PermissionAnswer.Deny));
        _dialog.AddButton("Never ask again", () => Answer(permission, PermissionAnswer.DenyForGood));
    }

    private PermissionAnswer AnswerTo(string permission) => setting switch
    {
        PermissionSetting.Granted => PermissionAnswer.Allow,
        PermissionSetting.Blocked => PermissionAnswer.DenyForGood,
        PermissionSetting.Ask when Enum.TryParse(Answers.GetString(permission), out PermissionAnswer given) => given,
        _ => PermissionAnswer.Deny,
    };

    private void Answer(string permission, PermissionAnswer answer)
    {
        // Two fingers may answer in one frame.
        if (_dialog is null) return;

        _dialog.Close();
        _dialog = null;
        Answers.Set(permission, answer.ToString());
        Answers.Flush();
        _whenAnswered!(answer);
    }
}
