/*
 * Gives the sub-stores their common link to the store front, which keeps the mark of the current
 * vehicle and passes on their events. Init has to run before the current-vehicle calls or
 * ReportTo, since these use m_commonStore without a check.
 */
#include "game/economy/store/SubStore.h"

#include "engine/base/Value.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/economy/IStore.h"

using namespace engine;

namespace KV
{
std::string SubStore::Description() const { return "[Store] " + Here().Name; }

void SubStore::SetDescription(const std::string& name) { Here().Name = name; }

void SubStore::Init(IStore& store) { m_commonStore = store; }

int SubStore::CurrentUnitID() const { return m_commonStore->CurrentUnitID(); }

void SubStore::SetCurrentUnitID(int id) { m_commonStore->SetCurrentUnitID(id); }

Ref<IUnitHangar> SubStore::AnsweredUnit(const Params& answer) const
{
    const Numbers fields = PickByValue<Numbers>(answer);
    // An answer without a "unitId" gives null, so callers have to test the result.
    return fields.Has("unitId") ? m_mainData->GetUnitHangar(fields.At("unitId")) : nullptr;
}

void SubStore::ReportTo(IUnitHangar& unit, Params callback) const
{
    callback.push_back(unit.ID());
    if (m_commonStore->CurrentUnit() != Ref<IUnitHangar>(unit))
        Tell(unit, Message::StoreCallBack, callback);   // only the selected vehicle listens to the store
    // This comes last because the move empties the parameters, which Tell still needs.
    m_commonStore->Event(Message::StoreCallBack, std::move(callback));
}
}
