#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/SenderBase.h"

namespace KV
{
class IClanController;
class IControllerForItemProduction;
class IDataHandler;
class IMainData;
class IProfile;
class ISceneManager;
class IStatistics;
class IStore;
class IUI;
class IUnitHangar;
enum class DataKey : int;

/// Locks the screen from a request to the game server until the first answer. It never locks in battle.
class ScreenLocker final : public NodeSenderBase, public virtual ISubscriber
{
public:
    bool IsLocked() const { return m_isLocked; }
    void Lock(bool locked);

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    std::vector<engine::Ref<ISender>> Senders() const;
    void Follow(int unitID);

    std::vector<DataKey> m_notLockScreen;   // requests that never lock or unlock
    bool m_isLocked = false;
    engine::Ref<IUnitHangar> m_currentUnit;   // the selected vehicle, which sends requests itself

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IStore> m_store;
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<IClanController> m_clans;
    engine::Injected<IControllerForItemProduction> m_productions;
    engine::Injected<IUI> m_ui;
};
}
