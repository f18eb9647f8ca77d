#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/economy/IStore.h"

namespace KV
{
class CurrencyValue;
class IBank;
class IDataHandler;
class IMainData;
class IProfile;
class ISubStore;
class ITaskManager;
class IUI;
class IUnitHangar;

/// The store front: the one service through which the hangar spends money. It buys hangar slots, task replacements and
/// nicknames itself, and passes every message on to the sub-stores on its object. Balances change only on the server.
class Store final : public NodeSenderBase, public virtual IStore
{
public:
    static constexpr int noUnit = -1;

    int CurrentUnitID() const override { return m_currentUnitId; }
    void SetCurrentUnitID(int id) override { m_currentUnitId = id; }
    int CurrentConsumableID() const override { return m_currentConsumableID; }
    void SetCurrentConsumableID(int id) override { m_currentConsumableID = id; }
    engine::Ref<IUnitHangar> CurrentUnit() const override { return m_currentUnit; }
    bool RequireMoney(const CurrencyValue& price) override;
    void NotEnoughMoney(engine::Ref<CurrencyValue> missing) override;

    void Reaction(Message message, engine::Params& parameters) override;

    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    // These return whether the sub-stores hear the message too.
    bool Handle(Message message, const engine::Params& parameters);
    bool FollowUnit(int id);
    bool OfferSlot();
    bool UpdateTask(int index);
    bool ChangeNick(const CurrencyValue& price, const std::string& nick);

    void BuySlot();
    void BoostWaitingModule();
    void LeaveUnit();
    void PassOn(Message message, const engine::Params& parameters);

    int m_currentUnitId = noUnit;
    int m_currentConsumableID = -1;
    engine::Ref<IUnitHangar> m_currentUnit;
    std::vector<engine::Ref<ISubStore>> m_subStores;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IBank> m_bank;
    engine::Injected<ITaskManager> m_taskManager;
    engine::Injected<IUI> m_ui;
};
}
