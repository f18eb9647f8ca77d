/*
 * Gathers the outcome of one battle through two channels: messages from the controllers and the
 * statistics it subscribes to, and the battle end event of the dispatcher. A test calls Listen
 * while the battle's services are active, lets the battle run out and then reads the fields. They
 * keep their defaults until the matching message or event has come.
 */
#pragma once

#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SubscriberBase.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/EndBattleCause.h"
#include "game/interfaces/battle/EndReason.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/IUIBattleResult.h"
#include "game/interfaces/battle/IUIEndBattle.h"
#include "game/interfaces/battle/statistics/IStatisticItem.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/multiplayer/Dispatcher.h"

/// Notes how a battle ends, and what the result window is given.
struct EndSpy final : KV::SubscriberBase
{
    /// Call it in the battle.
    void Listen()
    {
        engine::Services& services = engine::Services::Active();
        services.Get<KV::IGameController>()->AddSubscriber(*this);
        services.Get<KV::IBattleController>()->AddSubscriber(*this);
        services.Get<KV::IStatistics>()->AddSubscriber(*this);
        KV::Dispatcher::Subscribe(KV::EventId::BattleEnd, engine::Bind<&EndSpy::OnBattleEnd>(this));
    }

    void Reaction(KV::Message message, engine::Params& parameters) override
    {
        // The message alone does not tell what the parameters hold, so their type is tested before
        // the record is picked.
        if (message == KV::Message::LayoutRequest && engine::Holds<KV::IUIEndBattle>(parameters))
        {
            auto record = engine::PickByValue<KV::IUIEndBattle>(parameters);
            result = record->BattleResult();
            place = record->Place();
            reason = record->Reason();
            decidingDamage = record->DecidingDamage();
        }
        // The summary stays empty until this message, so a test must wait for the calculated
        // statistics before it reads it.
        if (message == KV::Message::StatisticsCalculated)
            summary = engine::PickByValue<KV::IUIBattleResult>(parameters);
    }

    void OnBattleEnd(KV::EventId, const KV::EventInfo& info)
    {
        cause = KV::EndBattleCause(info.As<KV::EventInfo_I>().int1);
        // A number instead of a flag shows whether a battle has ended twice.
        ++count;
    }

    KV::BattleResult result = KV::BattleResult::None;
    int place = 0;
    KV::EndReason reason = KV::EndReason::None;
    KV::DamageScore decidingDamage;
    // Empty until the event comes, so no end at all differs from an end with some cause.
    std::optional<KV::EndBattleCause> cause;
    int count = 0;
    engine::Ref<KV::IUIBattleResult> summary;
};
