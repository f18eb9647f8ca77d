#include "engine/bundles/AssetBundleManager.h"

#include "engine/base/Format.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/bundles/BundlePacker.h"
#include "engine/scene/World.h"

namespace engine
{
namespace
{
constexpr std::string_view logMark = "[AssetBundleManager] ";

struct State
{
    AssetBundleManager::LogMode logMode = AssetBundleManager::LogMode::JustErrors;
    std::string baseUrl;
    Ref<AssetBundleManager> manager;
    Ref<AssetBundleManifest> manifest;
    std::map<std::string, Ref<Bundle>> loaded;
    std::map<std::string, std::string> errors;
    std::set<std::string> loading;
    std::vector<Ref<AssetBundleLoadOperation>> operations;
};
Global<State> state;

void Info(const std::string& text)
{
    if (state->logMode == AssetBundleManager::LogMode::All)
        Log::Info(std::string(logMark) + text);
}

std::string WithSlash(std::string path) { return path.ends_with('/') ? path : path + "/"; }

bool IsWebAddress(const std::string& address)
{
    return address.starts_with("http://") || address.starts_with("https://");
}
}

void AssetBundleManager::SetLogMode(LogMode mode) { state->logMode = mode; }

void AssetBundleManager::SetSourceAssetBundleURL(std::string path)
{
    SetSourceAssetBundleAbsolteDirectory(path.starts_with('/') ? "file://" + path : path);
}

void AssetBundleManager::SetSourceAssetBundleAbsolteDirectory(std::string path)
{
    state->baseUrl = WithSlash(std::move(path)) + bundlePlatform + "/";
}

const std::string& AssetBundleManager::BaseDownloadingURL() { return state->baseUrl; }

AssetBundleManager& AssetBundleManager::Instance()
{
    if (!state->manager)
    {
        SceneObject& object = MakeObject("AssetBundleManager");
        object.StayAcrossScenes();
        state->manager = Ref<AssetBundleManager>(object.Add<AssetBundleManager>());
    }
    return *state->manager;
}

Ref<AssetBundleManifest> AssetBundleManager::AssetBundleManifestObject() { return state->manifest; }

void AssetBundleManager::SetManifest(const Ref<AssetBundleManifest>& manifest) { state->manifest = manifest; }

template<class Operation>
Ref<Operation> AssetBundleManager::Start(const std::string& bundle, const std::string& content)
{
    Instance();
    std::string name = FindAssetBundle(bundle);
    Info("Loading " + content + " from " + name + " bundle");
    LoadAssetBundle(name);
    Ref<Operation> operation = New<Operation>(name, content);
    state->operations.push_back(operation);
    return operation;
}

Ref<AssetBundleLoadOperation> AssetBundleManager::Initialize()
{
    Instance();
    BeginLoading(bundlePlatform);
    Ref<AssetBundleLoadOperation> operation = New<AssetBundleLoadManifestOperation>(bundlePlatform);
    state->operations.push_back(operation);
    return operation;
}

Ref<AssetBundleLoadAssetOperation> AssetBundleManager::LoadAssetAsync(
    const std::string& bundle, const std::string& asset)
{
    return Start<AssetBundleLoadAssetOperation>(bundle, asset);
}

Ref<AssetBundleLoadLevelOperation> AssetBundleManager::LoadLevelAsync(
    const std::string& bundle, const std::string& level)
{
    return Start<AssetBundleLoadLevelOperation>(bundle, level);
}

void AssetBundleManager::UnloadAssets(const std::string& bundle)
{
    if (auto found = state->loaded.find(bundle); found != state->loaded.end() && found->second)
        found->second->UnloadAssets();
}

/// Returns the bundle of this name, or else the first whose name continues with "_". Empty when there is none.
std::string AssetBundleManager::FindAssetBundle(const std::string& name)
{
    std::string best;
    if (state->manifest)
        for (const AssetBundleManifest::Entry& entry : state->manifest->Bundles())
            if (entry.name == name || (entry.name.starts_with(name + "_") && (best.empty() || entry.name < best)))
                best = entry.name;
    if (best.empty())
        Log::Error("No assets bundle found with name '" + name + "'");
    return best;
}

void AssetBundleManager::LoadAssetBundle(const std::string& name)
{
    if (!state->manifest)
        return Log::Error(
            std::string(logMark) + "Please initialize AssetBundleManifest by calling AssetBundleManager.Initialize()");
    BeginLoading(name);
    for (const std::string& dependency : state->manifest->AllDependencies(name))
        BeginLoading(dependency);
}

/// Clears an earlier error, so that a repaired bundle can be loaded.
void AssetBundleManager::BeginLoading(const std::string& name)
{
    if (state->loaded.contains(name) || state->loading.contains(name) || name.empty())
        return;
    Info("Loading Asset Bundle " + name);
    state->errors.erase(name);

    std::string address = state->baseUrl + name;
    if (address.starts_with("file://"))
        address.erase(0, 7);
    Ref<AssetBundleDownloadOperation> operation;
    if (IsWebAddress(address))
    {
        const AssetBundleManifest::Entry* entry = state->manifest ? state->manifest->Find(name) : nullptr;
        operation = New<AssetBundleDownloadWebRequestOperation>(name, address, entry ? entry->hash : "");
    }
    else if (address.find("://") == std::string::npos)
        operation = New<AssetBundleDownloadFileOperation>(name, address);
    else
    {
        state->errors[name] = "the bundle " + name + " can't be loaded from this kind of address: " + address;
        return;
    }
    state->loading.insert(name);
    state->operations.push_back(operation);
}

AssetBundleManager::Loaded AssetBundleManager::GetLoadedAssetBundle(const std::string& name)
{
    if (name.empty())
        return {{}, "there is no such bundle"};
    std::vector<std::string> needed =
        state->manifest ? state->manifest->AllDependencies(name) : std::vector<std::string>();
    needed.push_back(name);
    for (const std::string& bundle : needed)
        if (auto error = state->errors.find(bundle); error != state->errors.end())
            return {{}, error->second};
    bool isWhole =
        std::ranges::all_of(needed, [](const std::string& bundle) { return state->loaded.contains(bundle); });
    return {isWhole ? state->loaded[name] : nullptr, ""};
}

void AssetBundleManager::StepFrame()
{
    for (size_t i = 0; i < state->operations.size();)
    {
        Ref<AssetBundleLoadOperation> operation = state->operations[i];
        if (operation->Update())
        {
            ++i;
            continue;
        }
        state->operations.erase(state->operations.begin() + i);
        if (auto download = operation.As<AssetBundleDownloadOperation>())
        {
            state->loading.erase(download->assetBundleName);
            if (download->error.empty())
                state->loaded[download->assetBundleName] = download->assetBundle;
            else
                state->errors[download->assetBundleName] = Format("Failed downloading bundle {0} from {1}: {2}",
                    download->assetBundleName, download->GetSourceURL(), download->error);
        }
    }
}

namespace
{
Routine Wait(Ref<AssetBundleLoadOperation> operation, std::function<bool()> isWanted, std::function<void()> action)
{
    while (!operation->IsDone() && isWanted())
        co_await NextFrame();
    if (isWanted())
        action();
}
}

void AssetBundleManager::WhenDone(
    const Ref<AssetBundleLoadOperation>& operation, std::function<bool()> isWanted, std::function<void()> action)
{
    Instance().RunRoutine(Wait(operation, std::move(isWanted), std::move(action)));
}
}
