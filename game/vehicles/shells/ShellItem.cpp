/*
 * Connects an entry of the shell database with its stored fields and answers questions about its
 * current owner. Fields covers the stored part only, while IsLocal and BotOwns depend on the
 * ownerId that is set at run time.
 */
#include "game/vehicles/shells/ShellItem.h"

#include "engine/audio/SoundClip.h"
#include "engine/base/Format.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "game/core/tools/MiscTools.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"

using namespace engine;

namespace KV
{
void ShellItem::Fields(FieldList& fields)
{
    fields("id", id)("type", type)("name", name)("templateName", templateName);
    fields("trackingOwnersEnabled", trackingOwnersEnabled)("continuousFire", continuousFire)("isPrimary", isPrimary);
    fields("speed", speed)("maxDistance", maxDistance)("radius", radius);
    fields("multipleShotSound", multipleShotSound)("shotSound", shotSound)("shotSounds", shotSounds);
    fields("multipleBlowSound", multipleBlowSound)("blowSound", blowSound)("blowSounds", blowSounds);
    fields("hitTemplate", hitTemplate)("terrainHitTemplate", terrainHitTemplate);
}

// The master client answers for all bots. A player's shell is local if the owner has this client's
// player id, and without a player list the answer is false.
bool ShellItem::IsLocal() const
{
    Services& services = Services::Active();
    if (BotOwns())
        return services.Get<RoomClient>()->IsMaster();
    Ref<IPlayerListController> players = services.Find<IPlayerListController>();
    return players && players->MyPlayerID() == ownerId;
}

bool ShellItem::BotOwns() const { return IBotDispatcher::IsBotId(ownerId); }

// The list takes precedence: shotSound is used only while shotSounds is empty, and can itself be
// unset.
Ref<SoundClip> ShellItem::ShotSound() const
{
    return shotSounds.empty() ? shotSound : MiscTools::GetRandomItem(shotSounds);
}

std::string ShellItem::ToString() const
{
    return Format(
        "{0}: template={1}, speed={2}, maxDistance={3}, radius={4}", name, templateName, speed, maxDistance, radius);
}
}
