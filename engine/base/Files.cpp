/*
 * Reads whole files and replaces them through a draft beside the target. WriteThrough must have
 * the draft on the disk before ReplaceFile renames it over the old file, or a crash could leave a
 * name with incomplete content.
 */
#include "engine/base/Files.h"

#include <cstring>
#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine
{
namespace
{
/// Writes a new file and syncs it to the disk.
bool WriteThrough(const std::filesystem::path& file, std::string_view text)
{
    // O_EXCL fails if the file exists, so ReplaceFile removes a leftover draft first. The rename
    // keeps the mode 0600.
    int handle = open(file.c_str(), O_WRONLY | O_CREAT | O_EXCL, 0600);
    if (handle < 0)
        return false;
    size_t written = 0;
    while (written < text.size())
    {
        // write may take only a part, so the loop goes on behind what was written.
        ssize_t count = write(handle, text.data() + written, text.size() - written);
        if (count <= 0)
            break;
        written += size_t(count);
    }
    bool isSafe = written == text.size() && fsync(handle) == 0;
    // close stands first in the condition so that it also runs after a failed write.
    return close(handle) == 0 && isSafe;
}
}

std::optional<std::string> ReadFile(const std::filesystem::path& file)
{
    const int handle = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (handle < 0 && (errno == ENOENT || errno == ENOTDIR))
        return std::nullopt;
    std::string text;
    char part[64 << 10];
    ssize_t count = handle;   // negative when there is nothing to read from
    while (handle >= 0 && (count = read(handle, part, sizeof part)) > 0)
        text.append(part, size_t(count));
    // Saved before close, which can change errno and does so when there was no handle to close.
    const int reason = errno;
    close(handle);
    if (count < 0)
        throw std::runtime_error(
            "Can't read " + file.string() + ": " + std::strerror(reason) + "." + OwnerSentence(file));
    return text;
}

std::string OwnerSentence(const std::filesystem::path& file)
{
    struct stat about;
    if (stat(file.c_str(), &about) != 0)
        return "";
    // Null for a user without an account entry; the message then gives the number.
    const passwd* owner = getpwuid(about.st_uid);
    return " It belongs to " + (owner ? owner->pw_name : "user " + std::to_string(about.st_uid)) + ".";
}

bool ReplaceFile(const std::filesystem::path& file, std::string_view text)
{
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    std::filesystem::path draft = file;
    // Appends to the name, "a.json.new", so the draft stays in the same folder and thus where a
    // rename can replace the file.
    draft += ".new";
    std::filesystem::remove(draft, error);
    if (WriteThrough(draft, text))
    {
        std::filesystem::rename(draft, file, error);
        return !error;
    }
    std::filesystem::remove(draft, error);   // on a full disk its half would take the room of others
    return false;
}
}
