namespace Orvo.Runtime;

/// <summary>
/// The parameters with which code controls an animator. An inactive animator ignores them and forgets their values.
/// </summary>
public sealed partial class Animator
{
    float[] values = [];
    long[] setAt = []; // for triggers: when each was set, to tell which came first; 0 when it is not
    long lastSet;

    public bool HasParameter(string name)
    {
        for (int i = 0; i < motion?.Parameters.Count; i++)
        {
            if (motion.Parameters[i].Name == name)
                return true;
        }
        return false;
    }

    /// <summary>Sets a trigger. It stays set until a transition has used it.</summary>
    public void SetTrigger(string name)
    {
        int index = Find(name, ParameterKind.Trigger);
        if (index < 0)
            return;
        setAt[index] = ++lastSet;
        isAtRest = false;
    }

    public void ResetTrigger(string name)
    {
        int index = Find(name, ParameterKind.Trigger);
        if (index >= 0)
            setAt[index] = 0;
    }

    public void SetBool(string name, bool value) => Set(name, ParameterKind.Bool, value ? 1 : 0);

    public bool GetBool(string name) => Get(name, ParameterKind.Bool) != 0;

    public void SetFloat(string name, float value) => Set(name, ParameterKind.Float, value);

    public void SetInteger(string name, int value) => Set(name, ParameterKind.Integer, value);

    int Find(string name, ParameterKind kind)
    {
        if (!IsInitialized)
            return -1;
        int index = motion!.Find(name, kind);
        if (index < 0)
            Stage.Log.Once($"{Object.Path}: {motion.Name} has no {kind} \"{name}\".");
        return index;
    }

    void Set(string name, ParameterKind kind, float value)
    {
        int index = Find(name, kind);
        if (index < 0 || values[index] == value)
            return;
        values[index] = value;
        isAtRest = false;
    }

    float Get(string name, ParameterKind kind)
    {
        int index = IsInitialized ? motion!.Find(name, kind) : -1;
        return index < 0 ? 0 : values[index];
    }
}
