/*
 * Brings a bot into the battle, scales its vehicle's settings and can hold it still until the
 * player scores a hit. Create gets the bot, and Join must find the vehicle before Unit returns
 * one. OnPlayerHit counts each hit it is told of and gives a frozen vehicle its settings back.
 */
#include "game/progression/lessons/TutorialBot.h"

#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/bots/BotBehaviours.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
Ref<TutorialBot> TutorialBot::Create()
{
    Ref<IBotDispatcher> dispatcher = *IBotDispatcher::Instance;
    Ref<BotController> player = dispatcher ? dispatcher->CreateBot(BotBehaviours::TutorialBot) : nullptr;
    return player ? New<TutorialBot>(player) : nullptr;
}

Routine TutorialBot::Join(Settings ratios, bool isFrozen)
{
    constexpr double settleSeconds = 0.1;
    co_await Until([this] { return bool(m_player->PlayerInfo()->CurrentUnit()); });
    m_unit = m_player->PlayerInfo()->CurrentUnit();
    co_await Seconds(settleSeconds);
    // Ratios come before freezing: a speed of 10 with ratio 0.5 is remembered as 5, so the thaw
    // restores 5, not 10.
    ApplyRatios(ratios);
    if (isFrozen)
        Freeze();
}

/// A wreck may be removed at once, so a vehicle that is gone counts as destroyed.
bool TutorialBot::IsDestroyed() const { return m_unit.WasSet() && (!m_unit || m_unit->IsDestroyed()); }

void TutorialBot::ApplyRatios(const Settings& ratios)
{
    for (Setting name : ratios.Names())
    {
        Ref<Clamper> value = m_unit->Settings().TryGetValue(name);
        const float ratio = ratios[name]->Current();
        // Hit points go through the HP system: 1000 with ratio 0.25 is set as 250 armor.
        if (value && name == Setting::HP)
            m_unit->HPSystem()->SetArmor(Rounded(value->Current() * ratio), m_unit->OwnerID(), 0, false);
        else if (value)
            value->Multiply(ratio);
    }
}

void TutorialBot::Freeze()
{
    for (Setting name : {Setting::MovingSpeed, Setting::Accelerate, Setting::TurnSpeed, Setting::TurretSpeed})
        if (Ref<Clamper> value = m_unit->Settings().TryGetValue(name))
        {
            // Remember first, then zero; the other order would give back zeros.
            m_thawedSettings.Add(name, *value);
            value->Set(0, 0, 0);
        }
}

void TutorialBot::OnPlayerHit()
{
    ++m_playerHits;
    if (m_unit)
        for (Setting name : m_thawedSettings.Names())
            m_unit->Settings().TryGetValue(name)->Set(*m_thawedSettings.TryGetValue(name));
    // Cleared, so that later hits restore nothing and cannot undo newer changes to the settings.
    m_thawedSettings = {};
}
}
