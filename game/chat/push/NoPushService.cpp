/*
 * Takes the push calls and drops them, apart from the callbacks, which it keeps. Register and
 * GetTags answer through CallAfter, since callers may rely on no callback running inside their
 * call.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/scene/Component.h"
#include "game/chat/push/IPushService.h"

using namespace engine;

namespace KV
{
/// The push library of a platform that has none: registering fails, and nothing leaves the machine.
class NoPushService final : public Component, public virtual IPushService
{
public:
    void SetApplicationCode(const std::string&) override {}
    void SetSenderId(const std::string&) override {}
    void SetCallbacks(Callbacks callbacks) override { m_callbacks = std::move(callbacks); }
    void Register() override
    {
        // Reads m_callbacks when it fires, so SetCallbacks must have supplied failed by then.
        CallAfter(0, [this] { m_callbacks.failed(error); });
    }
    void Unregister() override {}
    void GetTags(std::function<void(const Json&, const std::string&)> callback) override
    {
        // Copies callback, because the parameter is gone when this runs.
        CallAfter(0, [callback] { callback(Json::Object(), error); });
    }
    void SetStringTag(const std::string&, const std::string&) override {}
    void SetIntTag(const std::string&, int) override {}
    void SetUserId(const std::string&) override {}

private:
    static constexpr const char* error = "this platform has no push service";

    Callbacks m_callbacks;
};

ENGINE_CLASS(NoPushService)
}
