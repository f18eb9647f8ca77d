/*
 * Makes the sandbox's bots and ties them to their vehicles by id. SpawnAllPresets makes a bot for
 * each preset, notes its id there and asks the game manager for a vehicle. SetBotTransform later
 * finds the preset by that id and stores the vehicle's object, without which ResetPresets passes
 * the preset over. StepCreate makes this object the IBotDispatcher instance.
 */
#include "game/devtools/sandbox/TDDBotDispatcher.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Layers.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "game/bots/ai/BotAI.h"
#include "game/bots/population/BotIdentity.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TDDBotDispatcher)

void TDDBotDispatcher::SpawnPreset::Fields(FieldList& fields)
{
    fields("vehicleId", vehicleId)("spawnPositionId", spawnPositionId)("points", points);
}

// Throws when the preset has no waypoints, since at() checks the index.
Vec3 TDDBotDispatcher::SpawnPreset::Destination() const { return points.at(currentWaypoint)->Position(); }

std::vector<Colour> TDDBotDispatcher::DefaultColours()
{
    constexpr Colour magenta{1, 0, 1}, cyan{0, 1, 1}, grey{0.5f, 0.5f, 0.5f};
    // The place in the list is the bot's id less DEFAULT_BOT_ID, so the first bot is blue and the
    // second green, unless the scene's field sets other colours.
    return {Colour::Blue, Colour::Green, Colour::Red, magenta, Colour::White, cyan, grey, grey, Colour::Black};
}

void TDDBotDispatcher::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("colorsPathes", m_colorsPathes)("_spawnPresets", m_spawnPresets);
}

void TDDBotDispatcher::StepCreate()
{
    IBotDispatcher::Instance = Ref<IBotDispatcher>(*this);
    BotsCommonMask = Layers::Mask({"Bot1", "Bot2"});
}

// Team 1 gets the first layer and every other number the second; both are in the mask that
// StepCreate sets.
int TDDBotDispatcher::GetNewBotLayer(int team) const { return Layers::Number(team == 1 ? "Bot1" : "Bot2"); }

// The count starts at 0, so the first id is DEFAULT_BOT_ID, or 1 if that is larger; each later one
// is higher by one.
int TDDBotDispatcher::NextBotPhotonId() { return m_photonId = std::max(m_photonId + 1, DEFAULT_BOT_ID); }

Colour TDDBotDispatcher::GetColorDebug(int botId) const
{
    // An id below DEFAULT_BOT_ID turns into a huge unsigned number, so this one comparison rejects
    // ids at both ends.
    if (size_t(botId - DEFAULT_BOT_ID) < m_colorsPathes.size())
        return m_colorsPathes[botId - DEFAULT_BOT_ID];
    Log::Error(std::to_string(botId));
    return Colour::Black;
}

Ref<BotController> TDDBotDispatcher::CreateBot(BotBehaviours behaviour)
{
    constexpr Vec3 outOfSight{10000, 0, 0};
    const int id = NextBotPhotonId();
    BotIdentity identity{
        .id = id, .name = Format("bot_{0}", id), .innerId = -id, .country = "Russia", .behaviour = behaviour};
    // Without a finished tutorial and more battles than the option names, allowedRespawns keeps
    // the default of BotIdentity.
    if (m_profile->BattleTutorialCompleted() &&
        m_battleStatistics->BattlesFought() > GameData::options->respawnBotIfCountBattleMore)
        identity.allowedRespawns = GameData::options->numberOfAllowedRespawnsBot;

    const std::string path = NameOf(GameData::CurInterface()) + "/BotPrefab";
    const Ref<SceneObject> object = m_rooms->Spawn(path, outOfSight, {}, Owner::Room, identity.ToValues());
    // A failed spawn has used up its id, but leaves no entry in m_allBots.
    if (!object)
    {
        Log::Error("Bot: " + path + " not found!", this);
        return {};
    }
    const Ref<BotController> bot = object->Get<BotController>();
    m_allBots.Set(id, bot);
    bot->ToBattle(ConsumablesForBattle::NotTake, true, false);
    return bot;
}

void TDDBotDispatcher::SpawnAllPresets()
{
    constexpr int modelUnit = 1;
    for (SpawnPreset& preset : m_spawnPresets)
    {
        const Ref<BotController> bot = CreateBot(BotBehaviours::Agressor);
        if (!bot)
            continue;
        // The id must be in the preset before the vehicle is created, because SetBotTransform
        // looks the preset up by it.
        preset.photonViewId = bot->ID();
        const Ref<TankData> vehicle = New<TankData>();
        vehicle->unitId = preset.vehicleId;
        // All vehicles take their battle data from unit 1; the preset's own number goes only into
        // unitId.
        vehicle->SetUnitBattle(m_mainData->GetUnitBattle(modelUnit));
        vehicle->SetPlayerID(bot->ID());
        m_gameManager->CreateVehicle(*bot, vehicle, bot->ID(), preset.spawnPositionId);
    }
}

void TDDBotDispatcher::ResetPresets()
{
    for (SpawnPreset& preset : m_spawnPresets)
    {
        if (!preset.VehicleTransform)
            continue;
        // The waypoint goes back to 0 before Destination is read below, otherwise the bot would
        // head for its old one.
        preset.Reset();
        const Ref<SceneObject> point = m_spawnPoints->GetPoint(0, 0, preset.spawnPositionId);
        preset.VehicleTransform->SetPose(point->Position(), point->Turn());
        const Ref<IUnitBehaviour> unit = preset.VehicleTransform->GetBelow<IUnitBehaviour>(Inactive::Skip);
        // A vehicle without an active unit or a BotAI is still put back, but gets no order to
        // move.
        if (const Ref<BotAI> ai = unit ? unit->BotAI().As<BotAI>() : nullptr)
            ai->MoveTo(preset.Destination(), false);
    }
}

void TDDBotDispatcher::SetBotTransform(int viewId, Ref<SceneObject> transform)
{
    // An id that no preset has is ignored.
    if (auto preset = std::ranges::find(m_spawnPresets, viewId, &SpawnPreset::photonViewId);
        preset != m_spawnPresets.end())
        preset->VehicleTransform = transform;
}
}
