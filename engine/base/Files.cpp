#include "engine/base/Files.h"

#include <fcntl.h>
#include <unistd.h>

namespace engine
{
namespace
{
/// Writes a new file and syncs it to the disk.
bool WriteThrough(const std::filesystem::path& file, std::string_view text)
{
    int handle = open(file.c_str(), O_WRONLY | O_CREAT | O_EXCL, 0600);
    if (handle < 0)
        return false;
    size_t written = 0;
    while (written < text.size())
    {
        ssize_t count = write(handle, text.data() + written, text.size() - written);
        if (count <= 0)
            break;
        written += size_t(count);
    }
    bool isSafe = written == text.size() && fsync(handle) == 0;
    return close(handle) == 0 && isSafe;
}
}

std::optional<std::string> ReadFile(const std::filesystem::path& file)
{
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        return std::nullopt;
    std::ostringstream text;
    text << stream.rdbuf();
    return std::move(text).str();
}

bool ReplaceFile(const std::filesystem::path& file, std::string_view text)
{
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    std::filesystem::path draft = file;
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
