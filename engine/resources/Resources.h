#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Class.h"
#include "engine/base/text/Json.h"
#include "engine/resources/Asset.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{
/// A virtual file system over the content folder and the open bundles: "resources/UI/Windows/Loader.object.json".
namespace Files
{
/// Mounts a folder or a zip archive at `at`.
bool Mount(const std::string& folderOrArchive, const std::string& at);
void Unmount(const std::string& folderOrArchive);
std::optional<std::string> Read(const std::string& path);
bool Exists(const std::string& path);
/// File names, sorted; folders end with "/".
std::vector<std::string> List(const std::string& folder);
/// Returns the parsed file, cached until it changes. On failure it logs an error and returns null.
std::shared_ptr<const Json> ReadJson(const std::string& path);
}

/// Loads assets by path: "UI/Windows/Loader" is that file below "resources/", or an entry of a table that fills the
/// folder. The same path gives the same object each time.
namespace Resources
{
Ref<Asset> LoadAsset(std::string_view path);
std::vector<Ref<Asset>> LoadFolder(std::string_view folder);

/// None when missing.
template<class T> Ref<T> Load(std::string_view path) { return LoadAsset(path).As<T>(); }
/// By file name, then by place in a table.
template<class T> std::vector<Ref<T>> LoadAll(std::string_view folder)
{
    std::vector<Ref<T>> all;
    for (const Ref<Asset>& asset : LoadFolder(folder))
        if (Ref<T> found = asset.As<T>())
            all.push_back(std::move(found));
    return all;
}

/// Returns the names of the entries in a folder's tables, without loading them.
std::vector<std::string> TableNames(const std::string& folder);

/// A deep copy of the stored fields. It keeps the name and starts without subscribers.
Ref<Asset> CopyAsset(const Ref<Asset>& asset);
template<class T> Ref<T> Copy(const Ref<T>& asset) { return CopyAsset(asset.template As<Asset>()).template As<T>(); }

/// How a kind of file becomes an asset: ".mesh.json" for one file, ".sprites.json" for a table of many. `variant` is
/// what follows a # in the path.
using Maker = std::function<Owned<Asset>(const Json& description, const std::string& file, const std::string& variant)>;
void RegisterKind(const std::string& ending, Maker maker);
/// The same for files that are no JSON, such as ".png".
using RawMaker = std::function<Owned<Asset>(std::string bytes, const std::string& file)>;
void RegisterRawKind(const std::string& ending, RawMaker maker);

/// Frees the loaded assets of a folder and of those below it.
void UnloadFolder(const std::string& folder);
/// Clears the asset cache.
void End();
}

/// Colours that content names.
namespace Palette
{
void Set(const Json& colours);
std::optional<Colour> Find(std::string_view name);
}
}
