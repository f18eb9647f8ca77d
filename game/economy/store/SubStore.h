#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/economy/ISubStore.h"

namespace KV
{
class IMainData;
class IProfile;
class IStore;
class IUnitHangar;
class UniversalParams;

/// Base of the vehicle, consumable and module stores. They send everything through the store front.
class SubStore : public engine::Component, public virtual ISubStore
{
public:
    std::string Description() const override;
    /// Renames the scene object.
    void SetDescription(const std::string& name);
    void Init(IStore& store) override;

    /// The store front's mark of the vehicle whose operation is under way.
    int CurrentUnitID() const;
    void SetCurrentUnitID(int id);

protected:
    // A request's fields. They come back with its answer.
    using Numbers = engine::OrderedMap<std::string, int>;
    using Texts = engine::OrderedMap<std::string, std::string>;
    using Objects = engine::OrderedMap<std::string, engine::Value>;
    using Entries = std::vector<engine::Ref<UniversalParams>>;

    /// The vehicle that an answer's request was about, which need not be the selected one any more.
    engine::Ref<IUnitHangar> AnsweredUnit(const engine::Params& answer) const;
    /// Sends StoreCallBack with the vehicle's id, and makes sure that the vehicle hears it.
    void ReportTo(IUnitHangar& unit, engine::Params callback) const;

    engine::Ref<IStore> m_commonStore;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IProfile> m_profile;
};
}
