#pragma once

#include "engine/base/text/Json.h"

namespace KV
{
/// What the game needs of a platform's push library. Callbacks come on the main thread, never inside the call.
class IPushService
{
public:
    using TextCallback = std::function<void(const std::string&)>;

    struct Callbacks
    {
        TextCallback registered;   // the device's token
        TextCallback failed;   // the error
        TextCallback received;   // the message's payload
    };

    virtual ~IPushService() = default;

    virtual void SetApplicationCode(const std::string& code) = 0;
    virtual void SetSenderId(const std::string& id) = 0;
    virtual void SetCallbacks(Callbacks callbacks) = 0;   // in place of the earlier ones
    virtual void Register() = 0;
    virtual void Unregister() = 0;
    virtual void GetTags(std::function<void(const engine::Json& tags, const std::string& error)> callback) = 0;
    virtual void SetStringTag(const std::string& name, const std::string& value) = 0;
    virtual void SetIntTag(const std::string& name, int value) = 0;
    virtual void SetUserId(const std::string& id) = 0;
};
}
