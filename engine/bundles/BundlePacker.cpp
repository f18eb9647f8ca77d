#include "engine/bundles/BundlePacker.h"

#include "engine/base/Files.h"
#include "engine/base/text/Digest.h"
#include "engine/base/text/Json.h"
#include "engine/base/text/Text.h"

#include <zip.h>

namespace engine
{
namespace fs = std::filesystem;

namespace
{
struct BundleFolder
{
    std::string name;   // lower case, "units/02"
    fs::path folder;
};

/// A folder is a bundle when it holds a file or a capitalised folder, as "vfx" holds "FX". A folder of lower-case
/// folders, such as "units", only groups bundles.
bool IsGroup(const fs::path& folder)
{
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        if (!entry.is_directory() || std::isupper(uint8_t(entry.path().filename().string()[0])))
            return false;
    return true;
}

void Collect(const fs::path& folder, const std::string& name, std::vector<BundleFolder>& found)
{
    if (!IsGroup(folder))
    {
        found.push_back({Lower(name), folder});
        return;
    }
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        Collect(entry.path(), (name.empty() ? "" : name + "/") + entry.path().filename().string(), found);
}

void Pack(const std::map<std::string, std::string>& files, const fs::path& target)
{
    fs::create_directories(target.parent_path());
    fs::path next = target;
    next += ".new";
    fs::remove(next);
    zip_t* archive = zip_open(next.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!archive)
        throw std::runtime_error("can't write " + target.string());
    for (const auto& [name, bytes] : files)
    {
        zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
        zip_int64_t index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        zip_set_file_compression(archive, index, ZIP_CM_STORE, 0);
        zip_file_set_dostime(archive, index, 0, 0x5821, 0);   // a fixed date keeps the archive reproducible
    }
    if (zip_close(archive) != 0)
        throw std::runtime_error("can't write " + target.string());
    fs::rename(next, target);
}

std::map<std::string, std::string> ReadFolder(const fs::path& folder)
{
    std::map<std::string, std::string> files;   // sorted, whatever the disk's order is
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file())
            files[fs::relative(entry.path(), folder).string()] = ReadFile(entry.path()).value();
    return files;
}
}

std::string BundleHash(const fs::path& file)
{
    return fs::is_regular_file(file) ? Sha512(ReadFile(file).value()).substr(0, 32) : "";
}

void PackBundles(const fs::path& content, const fs::path& output)
{
    std::vector<BundleFolder> bundles;
    if (fs::exists(content))
        Collect(content, "", bundles);
    std::ranges::sort(bundles, {}, &BundleFolder::name);

    Json manifest = Json::Object();
    Json sizes = Json::Object();
    for (const BundleFolder& bundle : bundles)
    {
        fs::path target = output / bundle.name;
        Pack(ReadFolder(bundle.folder), target);
        manifest.Set(bundle.name, Json::Object({{"hash", BundleHash(target)}, {"dependencies", Json::List()}}));
        sizes.Set(bundle.name, Json::Object({{"size", int64_t(fs::file_size(target))}}));
    }
    Pack({{"AssetBundleManifest.json", manifest.Write(1)}}, output / bundlePlatform);
    std::ofstream(output / (std::string(bundlePlatform) + ".json")) << sizes.Write(1);
}
}
