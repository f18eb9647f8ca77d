#pragma once

#include "engine/base/Pending.h"
#include "engine/bundles/AssetBundleLoadOperation.h"
#include "engine/bundles/AssetBundleManifest.h"
#include "engine/bundles/LoadedAssetBundle.h"
#include "engine/scene/Component.h"

namespace engine
{
/// Loads content from asset bundles. A bundle is loaded with its dependencies and stays loaded for the rest of the run.
class AssetBundleManager final : public Component
{
public:
    enum class LogMode
    {
        All,
        JustErrors,
    };
    static void SetLogMode(LogMode mode);

    /// Sets the folder or web address that bundles are loaded from. The platform's name is appended.
    static void SetSourceAssetBundleURL(std::string path);
    static void SetSourceAssetBundleAbsolteDirectory(std::string path);
    static const std::string& BaseDownloadingURL();
    /// Bundles named "cars.hd" and "cars.sd" are variants of one another. A load of either takes the one whose variant
    /// comes first in this list.
    static void SetActiveVariants(std::vector<std::string> variants);

    /// Loads the manifest. All other loads are refused until it is there.
    static Ref<AssetBundleLoadOperation> Initialize();
    static Ref<AssetBundleManifest> AssetBundleManifestObject();   // null until Initialize has finished
    static void SetManifest(const Ref<AssetBundleManifest>& manifest);

    /// Bundles are found by their name, or by the part of it before a "_".
    static Ref<AssetBundleLoadAssetOperation> LoadAssetAsync(const std::string& bundle, const std::string& asset);
    template<class T> static Pending<Ref<T>> LoadAssetAsync(const std::string& bundle, const std::string& asset);
    static Ref<AssetBundleLoadLevelOperation> LoadLevelAsync(
        const std::string& bundle, const std::string& level, bool isAdditive = false);

    /// Frees the assets that were loaded from a bundle. The bundle stays open, so they can be loaded again.
    static void UnloadAssets(const std::string& bundle);

    struct Loaded
    {
        Ref<LoadedAssetBundle> bundle;   // null until it and all its dependencies have loaded
        std::string error;   // set when it or a dependency has failed
    };
    static Loaded GetLoadedAssetBundle(const std::string& name);

    void StepFrame() override;

private:
    static AssetBundleManager& Instance();
    static std::string FindAssetBundle(const std::string& name);
    static std::string RemapVariantName(const std::string& name);
    static std::string RequestBundle(const std::string& bundle, const std::string& content);
    static void LoadAssetBundle(const std::string& name);
    static void BeginLoading(const std::string& name);
    template<class Operation> static Ref<Operation> Start(const Ref<Operation>& operation);
    static void WhenDone(
        const Ref<AssetBundleLoadOperation>& operation, std::function<bool()> isWanted, std::function<void()> action);
};

template<class T>
Pending<Ref<T>> AssetBundleManager::LoadAssetAsync(const std::string& bundle, const std::string& asset)
{
    return Pending<Ref<T>>([bundle, asset](Answer<Ref<T>> answer) {
        Ref<AssetBundleLoadAssetOperation> operation = LoadAssetAsync(bundle, asset);
        WhenDone(
            operation, [answer] { return answer.IsWanted(); },
            [=]() mutable {
                if (Ref<T> loaded = operation->GetAsset<T>())
                    answer.Give(loaded);
                else
                    answer.Fail("Can't load " + asset + " from " + bundle);
            });
    });
}
}
