using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Loads the layouts of islands.</summary>
public static class StageHelper
{
    sealed class State
    {
        public StageAsset? DefaultStage;
    }

    /// <summary>
    /// Loads a layout by its name; null if there is none. An unreadable layout becomes an empty island. The default stage is read
    /// once and shared.
    /// </summary>
    public static StageAsset? Load(string? assetName)
    {
        var state = GameContext.Of<State>();
        bool isDefault = assetName == Constants.DEFAULT_STAGE_FILENAME;
        if (isDefault && state.DefaultStage is not null)
            return state.DefaultStage;
        if (assetName is null
            || Kernel.pack.GetObject<TextAsset>(OrvoPath.BUNDLE_PATH_STAGEDATA, assetName) is not { Bytes.Length: > 0 } file)
            return null;
        var stage = new StageAsset();
        if (!stage.FromJson([.. file.Bytes])) // a copy: it is deciphered where it lies, and the package keeps its own
            Stage.Current.Log.Line($"The layout {assetName} cannot be read.");
        return isDefault ? state.DefaultStage = stage : stage;
    }
}
