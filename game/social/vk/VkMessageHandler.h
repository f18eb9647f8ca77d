#pragma once

#include "engine/base/Global.h"
#include "engine/base/objects/Action.h"
#include "engine/scene/Component.h"

namespace KV::Vkontakte
{
/// Receives the messages that the Android plugin sends to the object "VkMessageHandler" by name.
class VkMessageHandler final : public engine::Component
{
public:
    /// Creates the object at the first use.
    static VkMessageHandler& Instance();

    engine::Action<std::string> AuthorizationFinished;
    engine::Action<> AuthorizationFailed;
    engine::Action<> TokenUpdated;
    engine::Action<> TokenExpired;
    engine::Action<> InitializationFinished;

    void Fields(engine::FieldList& fields) override;

private:
    // The texts of the first four may hold the access token, so they are never logged.
    void OnAuthorizationFinished(std::string result);
    void OnAuthorizationFailed();
    void OnTokenUpdated();
    void OnTokenExpired();
    void OnInitializationFinished(std::string message);

    static inline engine::Global<engine::Ref<VkMessageHandler>> m_instance;
};
}
