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

/// <summary>Goes by the settings. Where they leave it to the player, the game asks, and keeps the answer where no reset finds it.</summary>
internal sealed class SetPermissions(PermissionSetting setting, string folder) : IPermissions
{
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

        var isAsking = _whenAnswered is not null;
        _whenAnswered = whenAnswered;
        if (isAsking) return;

        if (Stage.Current.Outside.PermissionQuestion is { } ask) ask(given => Answer(permission, given));
        else Log.Error($"Nobody can ask the player for {permission}.");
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
        if (_whenAnswered is not { } tell) return;

        _whenAnswered = null;
        Answers.Set(permission, answer.ToString());
        Answers.Flush();
        tell(answer);
    }
}
