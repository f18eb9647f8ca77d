#pragma once

#include "engine/base/Class.h"
#include "engine/base/Json.h"
#include "engine/base/Math.h"
#include "engine/resources/Asset.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{
/// Files of the content folder and of open bundles, under one root: "resources/UI/Windows/Loader.object.json".
namespace Files
{
/// A folder or a zip archive, to be seen below `at`.
bool Mount(const std::string& folderOrArchive, const std::string& at);
void Unmount(const std::string& folderOrArchive);
std::optional<std::string> Read(const std::string& path);
bool Exists(const std::string& path);
/// File names, sorted; folders end with "/".
std::vector<std::string> List(const std::string& folder);
/// The parsed file, kept for the process as long as it doesn't change. None: an error line was written.
std::shared_ptr<const Json> ReadJson(const std::string& path);
}

/// Everything that code asks for by a path: "UI/Windows/Loader" stands for that file below "resources/", or for an
/// entry of a table that fills the folder. The same path gives the same object each time.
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

/// What the tables hold that fill a folder, without loading it.
std::vector<std::string> TableNames(const std::string& folder);

/// A deep copy of the stored fields. It keeps the name and starts without subscribers.
Ref<Asset> CopyAsset(const Ref<Asset>& asset);
template<class T> Ref<T> Copy(const Ref<T>& asset) { return CopyAsset(asset.template As<Asset>()).template As<T>(); }

/// How a kind of file becomes an asset: ".mesh.json" for one file, ".sprites.json" for a table of many. `variant` is
/// what follows a # in the path.
using Maker = std::function<Owned<Asset>(const Json& description, const std::string& file, const std::string& variant)>;
void RegisterKind(const std::string& ending, Maker maker);
/// The same for files that are no JSON, such as ".png".
using RawMaker = std::function<Owned<Asset>(const std::string& bytes, const std::string& file)>;
void RegisterRawKind(const std::string& ending, RawMaker maker);

/// Frees the loaded assets of a folder and of those below it.
void UnloadFolder(const std::string& folder);
/// Forgets everything that was loaded.
void End();
}

/// Colours that content names.
namespace Palette
{
void Set(const Json& colours);
std::optional<Colour> Find(std::string_view name);
}
}
