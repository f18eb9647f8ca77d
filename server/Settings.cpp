/*
 * Loads the shared settings under a lock on their folder, adding a signing key if there is none,
 * and writes the copy of them that a client needs. A file that can't be written ends in an
 * exception, so no caller goes on with a key that wasn't saved.
 */
#include "server/Settings.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/StoredJson.h"
#include "engine/base/text/Secret.h"

using namespace engine;

namespace server
{

namespace
{

class Descriptor
{
public:
    Descriptor(const std::filesystem::path& path, int flags) : m_number(open(path.c_str(), flags | O_CLOEXEC))
    {
        if (m_number < 0)
            throw std::runtime_error("Can't open " + path.string() + ": " + std::strerror(errno));
    }
    ~Descriptor() { close(m_number); }
    Descriptor(const Descriptor&) = delete;

    int Number() const { return m_number; }

private:
    int m_number;
};

void RequireWritten(bool isWritten, const std::filesystem::path& file)
{
    if (!isWritten)
        throw std::runtime_error(
            "Can't write " + file.string() + ". Look whether the disk is full and the folder may be written.");
}

}

Json ReadSettings(const std::filesystem::path& file)
{
    std::filesystem::path folder = std::filesystem::absolute(file).parent_path();
    std::filesystem::create_directories(folder);
    // Client and server may start together, and must end up with the same key.
    Descriptor lock(folder, O_RDONLY | O_DIRECTORY);
    // Waits for another holder. The lock lasts until the descriptor is closed, on return or by an
    // exception.
    flock(lock.Number(), LOCK_EX);

    const bool isNew = !exists(file);
    // The copy must go before anything is read, or the old key could come back from it.
    if (isNew)   // deleted by the operator, who wants another key
        remove(StoredJson::CopyOf(file));
    Json settings = StoredJson::Read(file).value_or(Json::Object());
    if (!settings["signingKey"].Text().empty())
        return settings;
    settings.Set("signingKey", Secret(32));
    RequireWritten(StoredJson::Write(file, settings), file);
    // Known from before the write, since the file exists by now. On a first start there is no
    // earlier key to warn about.
    if (!isNew)
        Log::Warning("The server has a new key, so everybody who plays on it needs the new invitation");
    return settings;
}

void WriteInvitation(const std::filesystem::path& file, Json settings, const std::string& url, const std::string& rooms)
{
    // The settings were passed by value, so the caller's keep their own addresses.
    settings.At("server").Set("address", url);
    settings.At("rooms").Set("address", rooms);
    RequireWritten(ReplaceFile(file, settings.Write() + "\n"), file);
}

}
