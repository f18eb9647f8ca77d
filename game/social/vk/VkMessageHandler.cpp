/*
 * Passes messages that arrive by operation name on to the Action members. Fields registers the
 * private handlers under text names, and each handler writes a log line before it raises its
 * event. Instance makes the scene object that carries the component and returns the same component
 * from then on.
 */
#include "game/social/vk/VkMessageHandler.h"

#include "engine/base/Log.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV::Vkontakte
{
VkMessageHandler& VkMessageHandler::Instance()
{
    if (!*m_instance)
    {
        // The sender finds the object by this name, so the text has to match the one it uses.
        SceneObject& object = MakeObject("VkMessageHandler");
        object.StayAcrossScenes();
        m_instance = Ref<VkMessageHandler>(object.Add<VkMessageHandler>());
    }
    return **m_instance;
}

void VkMessageHandler::Fields(FieldList& fields)
{
    Component::Fields(fields);
    // Messages are matched by these texts, so renaming a method must leave them unchanged.
    fields.Operation("OnAuthorizationFinished", this, &VkMessageHandler::OnAuthorizationFinished);
    fields.Operation("OnAuthorizationFailed", this, &VkMessageHandler::OnAuthorizationFailed);
    fields.Operation("OnTokenUpdated", this, &VkMessageHandler::OnTokenUpdated);
    fields.Operation("OnTokenExpired", this, &VkMessageHandler::OnTokenExpired);
    fields.Operation("OnInitializationFinished", this, &VkMessageHandler::OnInitializationFinished);
}

void VkMessageHandler::OnAuthorizationFinished(std::string result)
{
    Log::Error("authorizationResult: ");
    AuthorizationFinished(result);
}

void VkMessageHandler::OnAuthorizationFailed()
{
    Log::Error("AuthorizationFailed");
    AuthorizationFailed();
}

void VkMessageHandler::OnTokenUpdated()
{
    Log::Error("TokenUpdated message: ");
    TokenUpdated();
}

void VkMessageHandler::OnTokenExpired()
{
    Log::Error("TokenExpired message: ");
    TokenExpired();
}

void VkMessageHandler::OnInitializationFinished(std::string message)
{
    Log::Error("InitializationFinished message: " + message);
    InitializationFinished();
}
}
