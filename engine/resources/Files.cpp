/*
 * Reads files through PhysicsFS, from folders and archives mounted into one tree. Each operation
 * but Unmount goes through Begin, so the library starts on first use and a failed start makes them
 * report failure or nothing. ReadJson builds on Exists and Read and shares one parsed value among
 * all callers whose files hold the same text.
 */
#include "engine/base/Log.h"
#include "engine/resources/Resources.h"

#include <physfs.h>

namespace engine::Files
{
namespace
{
/// Keeps the library from trying its readers for other kinds of archives on a downloaded file.
bool ReadOnlyZips()
{
    // The names are copied first because deregistering changes the library's own list, which the
    // loop above it walks.
    std::vector<std::string> kinds;
    for (const PHYSFS_ArchiveInfo** kind = PHYSFS_supportedArchiveTypes(); *kind; ++kind)
        kinds.push_back((*kind)->extension);
    return std::ranges::all_of(
        kinds, [](const std::string& kind) { return kind == "ZIP" || PHYSFS_deregisterArchiver(kind.c_str()) != 0; });
}

bool Begin()
{
    // A static local runs this once, so a failed start is remembered and not tried again.
    static const bool begun = PHYSFS_init(nullptr) != 0 && ReadOnlyZips();
    return begun;
}
}

bool Mount(const std::string& folderOrArchive, const std::string& at)
{
    // The 1 appends to the search path: where two mounts hold the same path, the earlier one wins.
    return Begin() && PHYSFS_mount(folderOrArchive.c_str(), at.c_str(), 1) != 0;
}

void Unmount(const std::string& folderOrArchive) { PHYSFS_unmount(folderOrArchive.c_str()); }

std::optional<std::string> Read(const std::string& path)
{
    PHYSFS_File* file = Begin() ? PHYSFS_openRead(path.c_str()) : nullptr;
    if (!file)
        return std::nullopt;
    std::string bytes(size_t(std::max<PHYSFS_sint64>(PHYSFS_fileLength(file), 0)), '\0');
    // A short read or an error (-1) differs from the size, so a partial text is never returned.
    bool isWhole = PHYSFS_readBytes(file, bytes.data(), bytes.size()) == PHYSFS_sint64(bytes.size());
    PHYSFS_close(file);
    return isWhole ? std::optional(std::move(bytes)) : std::nullopt;
}

bool Exists(const std::string& path) { return Begin() && PHYSFS_exists(path.c_str()); }

std::vector<std::string> List(const std::string& folder)
{
    std::vector<std::string> names;
    if (!Begin())
        return names;
    char** files = PHYSFS_enumerateFiles(folder.c_str());
    for (char** file = files; file && *file; ++file)
    {
        PHYSFS_Stat about;
        std::string name = *file;
        // Folders are marked by a trailing slash, "maps/" beside "a.json".
        if (PHYSFS_stat((folder + "/" + name).c_str(), &about) && about.filetype == PHYSFS_FILETYPE_DIRECTORY)
            name += "/";
        names.push_back(std::move(name));
    }
    PHYSFS_freeList(files);
    std::ranges::sort(names);
    return names;
}

std::shared_ptr<const Json> ReadJson(const std::string& path)
{
    // By text, not by path: a file may change within the second that its date counts. All programs of a test run share
    // it.
    static std::unordered_map<std::string, std::shared_ptr<const Json>> parsed;

    if (!Exists(path))
        return nullptr;
    const std::optional<std::string> text = Read(path);
    // A reference into the map: assigning `kept` below fills the cache. After a failed parse it
    // stays null, so the next call parses and logs again.
    std::shared_ptr<const Json>& kept = parsed[text.value_or("")];
    if (kept)
        return kept;
    std::string error = "it can't be read";
    std::optional<Json> json = text ? Json::Parse(*text, &error) : std::nullopt;
    if (json)
        kept = std::make_shared<const Json>(std::move(*json));
    else
        Log::Error(path + ": " + error);
    return kept;
}
}
