/*
 * Gives an object its id in a room, derives ownership from that id and hands remote calls to
 * handlers by name. StepCreate claims the id with the room's RoomViews, and StepDestroy gives it
 * up. Without a room client, calls stay local and every view counts as its own.
 */
#include "engine/rooms/SharedView.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/IStateSource.h"
#include "engine/rooms/RoomViews.h"
#include "engine/roomservice/RoomFrames.h"
#include "engine/scene/World.h"

namespace engine
{
ENGINE_CLASS(SharedView)

void SharedView::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("id", m_id)("owner", m_owner)("observed", observed);
}

void SharedView::StepCreate()
{
    // The id is zero while it is being claimed, so a view whose id is refused ends up with none.
    if (m_id != 0)
        SetId(std::exchange(m_id, 0));
}

void SharedView::StepDestroy()
{
    if (m_rooms)
        m_rooms->Views().Remove(*this);
}

// With 1000 ids for each member, id 2003 gives actor 2, and id 7 gives 0, the room.
int SharedView::OwnerId() const { return m_id / viewsOfEach; }

bool SharedView::IsMine() const
{
    if (!m_rooms)
        return true;
    return IsRoomOwned() ? m_rooms->IsMaster() : OwnerId() == m_rooms->Me().actor;
}

double SharedView::RoomTime() const { return m_rooms ? m_rooms->Time() : engine::Time().RealTime(); }

bool SharedView::SetId(int id, ValueList values)
{
    if (m_rooms && !m_rooms->Views().Add(*this, id))
        return false;
    m_id = id;
    m_values = std::move(values);
    return true;
}

void SharedView::Call(const std::string& name, Receivers to, ValueList arguments)
{
    if (to == Receivers::All)
        Run(name, arguments);
    if (m_rooms)
        m_rooms->Views().SendCall(*this, name, arguments);
}

void SharedView::Handle(const std::string& name, Object& owner, Handler handler)
{
    m_handlers.insert_or_assign(name, std::pair(Weak<Object>(owner), std::move(handler)));
}

bool SharedView::Run(const std::string& name, const ValueList& arguments)
{
    auto found = m_handlers.find(name);
    bool fits = false;
    // The handler refers to its object directly, so it may run only while the weak reference
    // holds. Setting fits beforehand keeps a handler that throws from also being reported as
    // missing.
    if (found != m_handlers.end() && found->second.first)
        World::Guard("a call failed", this, [&] { fits = true, fits = found->second.second(arguments); });
    if (!fits)
        Log::Warning("nothing here takes the call " + name + Value(arguments).Text(), this);
    return fits;
}
}
