/*
 * Opens asset bundles by mounting each at a folder of its own, and finds their assets and scenes
 * by name. Open reuses a bundle that is still open; otherwise it checks and mounts the file and
 * indexes its contents. Loads turn a name into a path through that index and pass the path to
 * Resources or Scenes. OpenAsync reads the file in the background first, and the opening itself
 * happens in IsDone. An empty m_root marks a closed bundle.
 */
#include "engine/bundles/Bundle.h"

#include "engine/base/App.h"
#include "engine/base/Background.h"
#include "engine/base/Files.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "engine/bundles/BundlePacker.h"
#include "engine/scene/Scenes.h"

#include <fstream>

namespace engine
{
namespace
{
// Weak references, so that this map doesn't keep a bundle open when nobody else uses it.
Global<std::map<std::string, Weak<Bundle>>> openBundles;

constexpr std::string_view sceneEnding = ".scene.json";
// The effects code asks for assets with this prefix and ending around their names.
constexpr std::string_view framePrefix = "assets/_assetbundles/";
constexpr std::string_view frameEnding = ".prefab";

/// Reads the file into the page cache, so that opening it doesn't block the main thread.
bool Touch(const std::string& file)
{
    // The content is dropped block by block, 65536 bytes at a time. A missing file just ends the
    // loop, and Open reports the failure later.
    std::ifstream in(file, std::ios::binary);
    std::vector<char> block(1 << 16);
    while (in.read(block.data(), std::streamsize(block.size())))
        ;
    return true;
}
}

struct BundleOpening::State
{
    std::string file;
    std::future<bool> reading;
    Ref<Bundle> bundle;
    // Means that opening was tried. After a failure it is true while bundle is null.
    bool isOpen = false;
};

bool BundleOpening::IsDone() const
{
    if (m_state->isOpen)
        return true;
    // A wait of zero seconds only asks for the state and doesn't block.
    if (m_state->reading.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
        return false;
    // Runs once, in the first call after the reading has ended. Result therefore stays null until
    // IsDone has returned true.
    m_state->bundle = Bundle::Open(m_state->file);
    return m_state->isOpen = true;
}

Ref<Bundle> BundleOpening::Result() const { return m_state->bundle; }

Bundle::Bundle(std::string file) : m_file(std::move(file))
{
    static int lastNumber = 0;
    // A new number for each bundle object keeps its paths apart from those of a bundle opened
    // earlier from the same file.
    m_root = "/open/" + std::to_string(++lastNumber);
}

Bundle::~Bundle() { Close(); }

Ref<Bundle> Bundle::Open(const std::string& file)
{
    Weak<Bundle>& known = (*openBundles)[file];
    if (Ref<Bundle> open = known.Lock(); open && !open->m_root.empty())   // a closed bundle is not reused
        return open;
    // Only a regular file is checked for the packer's format. A folder goes straight to mounting.
    if (std::filesystem::is_regular_file(file) && !IsPacked(ReadFile(file).value_or("")))
    {
        Log::Warning(file + " is no archive of the game's packer");
        return {};
    }
    Ref<Bundle> bundle = New<Bundle>(file);
    if (!Files::Mount(file, bundle->m_root))
        return {};
    bundle->Index("");
    known = bundle;
    return bundle;
}

BundleOpening Bundle::OpenAsync(const std::string& file)
{
    BundleOpening opening;
    opening.m_state = std::make_shared<BundleOpening::State>();
    opening.m_state->file = file;
    opening.m_state->reading = RunInBackground([file] { return Touch(file); });
    return opening;
}

void Bundle::Index(const std::string& folder)
{
    for (const std::string& file : Files::List(m_root + "/" + folder))
    {
        if (file.ends_with('/'))
        {
            Index(folder + file);
            continue;
        }
        // The key leaves out the folder, so a scene is found by its bare name wherever it lies in
        // the bundle.
        if (file.ends_with(sceneEnding))
            m_scenes[Lower(file.substr(0, file.size() - sceneEnding.size()))] = m_root + "/" + folder + file;
        // Keys are in lower case for the search, while the value keeps the spelling that the path
        // needs.
        auto add = [&](const std::string& name) { m_assets[Lower(name)] = name; };
        if (!file.ends_with("s.json"))
        {
            add(folder + file.substr(0, file.find('.')));
            continue;
        }
        // A file ending in "s.json" is a table, and each of its entries counts as an asset:
        // "effects.json" with an entry "Smoke" gives "effects/Smoke". A part after "+" is cut off,
        // so "effects+extras.json" adds to the same table.
        std::string filled = folder + file.substr(0, file.find_first_of(".+"));   // by a table
        for (const std::string& entry : Resources::TableNames(m_root + "/" + filled))
            add(filled + "/" + entry);
    }
}

std::string Bundle::PathOf(const std::string& name) const
{
    std::string wanted = Lower(name);
    // "Assets/_AssetBundles/Smoke.prefab" is reduced to "smoke" here, since the index knows
    // neither the prefix nor the ending.
    if (wanted.starts_with(framePrefix))
        wanted.erase(0, framePrefix.size());
    if (wanted.ends_with(frameEnding))
        wanted.resize(wanted.size() - frameEnding.size());
    if (auto found = m_assets.find(wanted); found != m_assets.end())
        return m_root + "/" + found->second;
    // A bare name also matches inside folders and tables. The slash makes sure that the whole last
    // part is compared: "smoke" finds "effects/smoke" but not "effects/bigsmoke".
    if (wanted.find('/') == std::string::npos)
        for (const auto& [known, path] : m_assets)
            if (known.ends_with("/" + wanted))
                return m_root + "/" + path;
    return {};
}

Ref<Asset> Bundle::Load(const std::string& name)
{
    std::string path = PathOf(name);
    return path.empty() ? nullptr : Resources::LoadAsset(path);
}

AssetLoading Bundle::LoadAsync(const std::string& name)
{
    AssetLoading loading;
    // The weak reference lets the bundle go away while the load is pending. The load then finishes
    // with a null asset.
    App::Post([self = Weak<Bundle>(*this), name, state = loading.m_state] {
        Ref<Bundle> bundle = self.Lock();
        state->isDone = true;   // also when reading fails
        state->asset = bundle ? bundle->Load(name) : nullptr;
    });
    return loading;
}

std::optional<std::string> Bundle::Read(const std::string& fileName) const
{
    return Files::Read(m_root + "/" + fileName);
}

std::string Bundle::SceneFile(const std::string& name) const
{
    auto found = m_scenes.find(Lower(name));
    return found == m_scenes.end() ? "" : found->second;
}

void Bundle::UnloadAssets()
{
    // Assets are found by the root they were loaded from, so this has to come before Close, which
    // clears it.
    if (!m_root.empty())
        Resources::UnloadFolder(m_root);
}

void Bundle::Close()
{
    // The destructor calls this too, so a second call must do nothing.
    if (m_root.empty())
        return;
    Files::Unmount(m_file);
    m_root.clear();
    // With both indexes empty, later loads from a closed bundle find no path instead of one that
    // is no longer mounted.
    m_assets.clear();
    m_scenes.clear();
}

SceneLoad Bundle::LoadScene(const std::string& name, bool isAdditive) const
{
    std::string file = SceneFile(name);
    if (file.empty())
        file = name + std::string(sceneEnding);   // the load then fails with its usual error
    return isAdditive ? Scenes::AddFile(file, name) : Scenes::LoadFile(file, name);
}
}
