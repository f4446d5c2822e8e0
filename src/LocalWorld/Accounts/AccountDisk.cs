namespace Orvo.LocalWorld;

/// <summary>Carries out what <see cref="AccountFile"/> changes on the disk. A test replaces it to let each change fail.</summary>
class AccountDisk
{
    /// <summary>Makes one change: writes, renames or deletes a file.</summary>
    public virtual void Change(Action change) => change();
}
