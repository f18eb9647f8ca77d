/*
 * Turns a content tree into stored zip archives plus a manifest, and tests archives and names
 * against the limits for loading. PackBundles finds the bundle folders, then reads, writes, checks
 * and hashes them one after the other, so each hash is that of a finished file. The manifest goes
 * through the same packing step as the bundles and meets the same checks. IsPacked and IsFileName
 * also work on their own, for a given archive or name.
 */
#include "engine/bundles/BundlePacker.h"

#include "engine/base/Files.h"
#include "engine/base/Format.h"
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

/// What stands in a zip archive's directory before a file's name.
struct ZipEntry
{
    // The fields must keep their order and widths, because IsPacked copies raw bytes over them.
    // They fill 46 bytes without gaps: 4 + 12 + 12 + 12 + 2 + 4. Padding at the end makes sizeof
    // larger, so the copy uses entrySize.
    char mark[4];
    uint16_t version[6];
    uint32_t checksum, packedSize, size;
    uint16_t nameLength, others[5];
    uint16_t kind;   // the upper half of the file's mode
    uint16_t place[2];
};

/// A folder is a bundle when it holds a file or a capitalised folder, as "vfx" holds "FX". A folder of lower-case
/// folders, such as "units", only groups bundles.
bool IsGroup(const fs::path& folder)
{
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        if (!entry.is_directory() || std::isupper(uint8_t(entry.path().filename().string()[0])))
            return false;
    // An empty folder ends here too: it counts as a group, and Collect finds no bundle in it.
    return true;
}

void Collect(const fs::path& folder, const std::string& name, std::vector<BundleFolder>& found)
{
    if (!IsGroup(folder))
    {
        // The walk stops at a bundle, so folders inside it become part of its content and not
        // bundles of their own.
        found.push_back({Lower(name), folder});
        return;
    }
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        Collect(entry.path(), (name.empty() ? "" : name + "/") + entry.path().filename().string(), found);
}

void Pack(const std::map<std::string, std::string>& files, const fs::path& target)
{
    fs::create_directories(target.parent_path());
    // The archive is built beside its target and renamed at the end, so a failure before that
    // leaves the former target as it was.
    fs::path next = target;
    next += ".new";
    fs::remove(next);
    zip_t* archive = zip_open(next.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!archive)
        throw std::runtime_error("can't write " + target.string());
    for (const auto& [name, bytes] : files)
    {
        // The last 0 leaves the bytes with the caller, and libzip reads them in zip_close, so the
        // map must outlive that call.
        zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
        zip_int64_t index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        // IsPacked compares the sum of the unpacked sizes with the archive's size. Stored files
        // keep within it; compressed ones might not.
        zip_set_file_compression(archive, index, ZIP_CM_STORE, 0);
        zip_file_set_dostime(archive, index, 0, 0x5821, 0);   // a fixed date keeps the archive reproducible
    }
    if (zip_close(archive) != 0)
        throw std::runtime_error("can't write " + target.string());
    if (!IsPacked(ReadFile(next).value()))
        throw std::runtime_error(target.string() + " has too many files or too long names: the game wouldn't open it");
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
    int64_t bytes = 0;
    for (const BundleFolder& bundle : bundles)
    {
        fs::path target = output / bundle.name;
        Pack(ReadFolder(bundle.folder), target);
        manifest.Set(bundle.name, Json::Object({{"hash", BundleHash(target)}, {"dependencies", Json::List()}}));
        const int64_t size = fs::file_size(target);
        sizes.Set(bundle.name, Json::Object({{"size", size}}));
        bytes += size;
    }
    const fs::path manifestFile = output / bundlePlatform;
    Pack({{"AssetBundleManifest.json", manifest.Write(1)}}, manifestFile);
    const std::string sizesText = sizes.Write(1);
    std::ofstream(manifestFile.string() + ".json") << sizesText;
    bytes += int64_t(fs::file_size(manifestFile) + sizesText.size());
    // The sum takes in the bundles, the manifest archive and the sizes text. Exactly 33554432
    // bytes still pass.
    if (bytes > mostBundleBytes)
        throw std::runtime_error(
            Format("the bundles have {0} bytes, but the game loads at most {1}", bytes, mostBundleBytes));
}

bool IsFileName(std::string_view name)
{
    constexpr size_t longest = 100;
    // A name of 100 bytes passes, one of 101 doesn't. Taking each byte as unsigned keeps those
    // above 127, as in UTF-8 letters, from counting as less than a space.
    if (name.size() > longest || std::ranges::any_of(name, [](unsigned char c) { return c < ' ' || c == '\\'; }))
        return false;
    return std::ranges::none_of(
        Split(name, "/"), [](const std::string& part) { return part.empty() || part == "." || part == ".."; });
}

/// Readers differ in where they look for the directory, so this checks each place that could be an entry.
bool IsPacked(std::string_view archive)
{
    constexpr std::string_view mark("PK\1\2", 4);
    constexpr size_t entrySize = 46, mostFiles = 2000;
    constexpr int kindMask = 0170000, link = 0120000;
    size_t files = 0, bytes = 0;
    for (size_t at = 0; (at = archive.find(mark, at)) != std::string_view::npos; at += mark.size())
    {
        ZipEntry entry;
        if (archive.copy(reinterpret_cast<char*>(&entry), entrySize, at) < entrySize)
            return false;
        bytes += entry.size;   // together no more than the archive, since the packer compresses nothing
        // The count goes up before the test, so 2000 entries pass and the next one fails.
        if (++files > mostFiles || bytes > archive.size() || (entry.kind & kindMask) == link ||
            !IsFileName(archive.substr(at + entrySize, entry.nameLength)))
            return false;
    }
    return true;
}
}
