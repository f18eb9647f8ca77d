/*
 * Binds the hangar's friends, chat, model and room information services and asks for each of them
 * to be created at once. The dispatcher's settings come in through Fields and are bound as a ready
 * instance, so they should be filled before Install runs.
 */
#include "game/wiring/HangarInstaller.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/chat/IChatControllerCommon.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/multiplayer/rooms/RoomInfoManager.h"

using namespace engine;

namespace KV::DI
{
ENGINE_CLASS(HangarInstaller)

void HangarInstaller::Fields(FieldList& fields)
{
    // Keeps the fields of the base class in the list.
    Installer::Fields(fields);
    fields("ModelsDispatcherSettings", *m_modelsDispatcherSettings);
}

void HangarInstaller::Install(Binder& bind)
{
    bind.Contract<IFriendsManager>().FromTemplate("HangarContext/FriendsManager").AtOnce();
    bind.Contract<IChatControllerCommon>().FromTemplate("HangarContext/ChatControllerCommon").AtOnce();
    bind.Contract<ModelsDispatcher::Settings>().FromInstance(m_modelsDispatcherSettings);
    bind.Contract<IModelsDispatcher>().To<ModelsDispatcher>().AtOnce();
    bind.Contract<RoomInfoManager>().To<RoomInfoManager>().AtOnce();
}
}
