#include "server/Settings.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/base/Files.h"
#include "server/http/Secret.h"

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

Json Read(const std::filesystem::path& file)
{
    std::optional<std::string> text = ReadFile(file);
    if (!text)
        return Json::Object();
    std::optional<Json> settings = Json::Parse(*text);
    if (!settings || !settings->IsObject())
        throw std::runtime_error(file.string() + " holds no settings");
    return *settings;
}

void Write(const std::filesystem::path& file, const Json& settings)
{
    if (!ReplaceFile(file, settings.Write() + "\n"))
        throw std::runtime_error("Can't write " + file.string());
}

}

Json ReadSettings(const std::filesystem::path& file)
{
    std::filesystem::path folder = std::filesystem::absolute(file).parent_path();
    std::filesystem::create_directories(folder);
    // Client and server may start together, and must end up with the same key.
    Descriptor lock(folder, O_RDONLY | O_DIRECTORY);
    flock(lock.Number(), LOCK_EX);

    Json settings = Read(file);
    if (settings["signingKey"].Text().empty())
    {
        settings.Set("signingKey", Secret(32));
        Write(file, settings);
    }
    return settings;
}

void WriteInvitation(const std::filesystem::path& file, Json settings, const std::string& url, const std::string& rooms)
{
    settings.At("server").Set("address", url);
    settings.At("rooms").Set("address", rooms);
    Write(file, settings);
}

}
