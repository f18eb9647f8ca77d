#pragma once

#include "engine/base/Pending.h"
#include "engine/bundles/AssetBundleLoadOperation.h"
#include "engine/bundles/AssetBundleManifest.h"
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

    /// Where the bundles lie: a folder, or a web address. The platform's folder below it is meant.
    static void SetSourceAssetBundleURL(std::string path);
    static void SetSourceAssetBundleAbsolteDirectory(std::string path);
    static const std::string& BaseDownloadingURL();

    /// Loads the list of all bundles. Nothing else can be loaded before.
    static Ref<AssetBundleLoadOperation> Initialize();
    static Ref<AssetBundleManifest> AssetBundleManifestObject();   // none until then
    static void SetManifest(const Ref<AssetBundleManifest>& manifest);

    /// Bundles are found by their name, or by the part of it before a "_".
    static Ref<AssetBundleLoadAssetOperation> LoadAssetAsync(const std::string& bundle, const std::string& asset);
    template<class T> static Pending<Ref<T>> LoadAssetAsync(const std::string& bundle, const std::string& asset);
    static Ref<AssetBundleLoadLevelOperation> LoadLevelAsync(const std::string& bundle, const std::string& level);

    /// Frees what was loaded from a bundle. It stays open, and its assets are made anew when they are asked for.
    static void UnloadAssets(const std::string& bundle);

    struct Loaded
    {
        Ref<Bundle> bundle;   // none while it, or one that it needs, is missing
        std::string error;   // why it won't come
    };
    static Loaded GetLoadedAssetBundle(const std::string& name);

    void StepFrame() override;

private:
    static AssetBundleManager& Instance();
    static std::string FindAssetBundle(const std::string& name);
    static void LoadAssetBundle(const std::string& name);
    static void BeginLoading(const std::string& name);
    template<class Operation> static Ref<Operation> Start(const std::string& bundle, const std::string& content);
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
