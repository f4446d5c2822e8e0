using System.Collections.Immutable;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>File names and output folders of the tools. Their project is the folder "workshop" of the data folder.</summary>
public static class PathHelper
{
    public const string
        ASSET_EXT = ".asset", ASSET_EXT0 = "asset",
        PREFAB_EXT = ".prefab", PREFAB_EXT0 = "prefab",
        PACKAGE_EXT = ".qzp", PACKAGE_EXT0 = "qzp",
        PACKAGE_ZIP_EXT = ".qzz", PACKAGE_ZIP_EXT0 = "qzz",
        MAIN_IMAGE_EXT = ".png", MAIN_IMAGE_EXT0 = "png",
        MAIN_MATERIAL_EXT = ".mat", MAIN_MATERIAL_EXT0 = "mat",
        BINARY_EXT = ".bytes", BINARY_EXT0 = "bytes",
        JSON_EXT = ".json", JSON_EXT0 = "json",
        QZ_JSON_EXT = ".json", QZ_JSON_EXT0 = "json",
        ZIP = ".zip",
        REP = ".rep";

    public const string
        CONFIG_FOLDER = "config", CONFIG_NAME = "config", CONFIG_FILE = "config.json",
        RESOURCES_NAME = "resources", RESOURCES_FILE = "resources.json",
        VERSION_NAME = "version", VERSION_FILE = "version.bytes";

    public const string
        NAME_ROOT = "workshop",
        NAME_RAW_BUNDLES = "Bundles",
        NAME_RAW_PACKAGES = "Packages",
        NAME_ASSET_BUNDLES = "assetbundles",
        NAME_COMPRESSED_ASSET_BUNDLES = "assetbundlesCompressed",
        NAME_DATA = "Data",
        NAME_LOG = "Log",
        NAME_PACKAGE = "packages";

    // Paths inside the project. The folder of packages has one spelling, since Linux would create two folders for two.
    public const string
        PATH_PACKAGE = "packages/",
        PATH_ASSET_BUILDS = "assetbundles/",
        PATH_RAW_BUNDLES_0 = "Bundles/",
        PATH_RAW_PACKAGES_0 = PATH_PACKAGE;

    // The same folders, relative to the data folder.
    public const string
        PATH_ROOT = NAME_ROOT + "/",
        PATH_RAW_BUNDLES = PATH_ROOT + PATH_RAW_BUNDLES_0,
        PATH_RAW_PACKAGES = PATH_ROOT + PATH_RAW_PACKAGES_0,
        RAW_PATH_PACKAGE = PATH_ROOT + PATH_PACKAGE;

    /// <summary>The scenes that a build starts with: the one object that <see cref="Entry"/> makes.</summary>
    public static readonly ImmutableArray<string> SCENES = [nameof(Main)];

    public static string projectPath => $"{Stage.Current.Parts.Get<UserFolder>().Path}/{NAME_ROOT}";

    public static string GetAssetBundlePath() => $"{projectPath}/{NAME_ASSET_BUNDLES}";

    public static string GetAssetBundlePath(Platform.Type platform) =>
        $"{GetAssetBundlePath()}/{Platform.ToTypeString(platform)}";

    public static string GetAssetBundleCompressPath() => $"{projectPath}/{NAME_COMPRESSED_ASSET_BUNDLES}";

    public static string GetAssetBundleCompressPath(Platform.Type platform) =>
        $"{GetAssetBundleCompressPath()}/{Platform.ToTypeString(platform)}";

    public static string GetOutputPath(Platform.Type platform, Version.Type version) => platform == Platform.Type.IOS
        ? $"{projectPath}/XCODE/{Version.ToTypeString((int)version)}"
        : $"{projectPath}/Output/{Version.ToTypeString((int)version)}/{Platform.ToTypeString(platform)}";
}
