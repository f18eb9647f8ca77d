#include "game/core/values/SettingServer.h"

#include "engine/base/Log.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
Ref<SettingServer> SettingServer::From(const Json& dictionary)
{
    int setting = 0;
    if (!Extract(dictionary, "setting", setting, true))
    {
        Log::Error("Setting name not found!");
        return {};
    }
    return New<SettingServer>(static_cast<KV::Setting>(setting), ExtractOrDefault(dictionary, "level", 0),
        ExtractOrDefault(dictionary, "isVip", false), Clamper(dictionary["value"]));
}
}
