/*
 * Keeps the shared views by id and carries their spawns, calls and states between the members. An
 * id also tells the owner: below viewsOfEach it belongs to a scene or the room, otherwise to the
 * actor that division by viewsOfEach gives. Outgoing data is encoded here and queued at the
 * client. Incoming frames are first parsed whole, and a bad one is left to the caller; only then
 * are the members' values decoded, where an unreadable one is dropped with a warning.
 */
#include "engine/rooms/RoomViews.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/resources/Resources.h"
#include "engine/rooms/IObjectFactory.h"
#include "engine/rooms/ISpawned.h"
#include "engine/rooms/IStateSource.h"
#include "engine/rooms/RoomEvent.h"
#include "engine/rooms/SharedView.h"
#include "engine/roomservice/ILink.h"
#include "engine/roomservice/RoomFrames.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"

namespace engine
{
namespace
{
constexpr int firstOfRoom = 100;   // below are the ids of views that stand in scenes
constexpr int lastOfRoom = 899;
constexpr size_t fullFrame = ILink::longestFrame / 2;

/// Returns whether the template allows this owner to spawn it.
bool MaySpawn(const std::string& path, Owner owner)
{
    Ref<Template> made = Resources::Load<Template>(path);
    const Json* view = made ? made->Description().Find("SharedView") : nullptr;
    if (!view)
        return false;
    // Without an owner entry the template can be spawned for Owner::Me only.
    const Json& says = (*view)["owner"];
    return says.IsNull() ? owner == Owner::Me : says.Text() == NameOf(owner);
}
}

Ref<SharedView> RoomViews::Find(int id) const { return m_views.Get(id); }

bool RoomViews::Add(SharedView& view, int id)
{
    if (id <= 0 || (Find(id) && Find(id) != Ref<SharedView>(view)))
    {
        Log::Error(Format("the view id {0} is taken", id), &view);
        return false;
    }
    // Id() still gives the former id here; without this the view would stay in the table under
    // both.
    if (view.Id() != id)
        Remove(view);
    m_views.Set(id, view);
    // Ids that another master gave out count too, so that this client goes on after them once it
    // is master.
    if (id >= firstOfRoom && id <= lastOfRoom)
        m_highestOfRoom = std::max(m_highestOfRoom, id);
    return true;
}

void RoomViews::Remove(const SharedView& view)
{
    // Another view may be known under this id, and must stay.
    if (Ref<SharedView> known = Find(view.Id()); known && &*known == &view)
        m_views.Remove(view.Id());
}

void RoomViews::Restart()
{
    m_lastOwn = 0;
    // With no room views in the table, the room's next id is 100.
    m_highestOfRoom = firstOfRoom - 1;
    for (const auto& [id, view] : m_views)
        if (id <= lastOfRoom)
            m_highestOfRoom = std::max(m_highestOfRoom, id);
}

// Returns 0 for none. A member's ids are its actor times viewsOfEach, plus 1, 2 and so on, which
// is what DestroyOf relies on.
int RoomViews::NewId(Owner owner)
{
    if (!m_client.CurrentRoom() || (owner == Owner::Room && !m_client.IsMaster()))
        return 0;
    int& last = owner == Owner::Room ? m_highestOfRoom : m_lastOwn;
    int limit = owner == Owner::Room ? lastOfRoom : viewsOfEach - 1;
    if (owner == Owner::Room && last == limit)   // a former master may have taken the last one on purpose
        for (int id = firstOfRoom; id < lastOfRoom; ++id)
            if (!Find(id))
                return id;
    if (last == limit)
    {
        Log::Error("there are no more view ids in this room");
        return 0;
    }
    ++last;
    return owner == Owner::Room ? last : m_client.Me().actor * viewsOfEach + last;
}

Ref<SceneObject> RoomViews::Make(
    int id, const std::string& path, Vec3 position, Rotation rotation, ValueList values, int sender)
{
    // Spawn and TakeSpawn both come through here, so the id alone decides the owner, whoever
    // asked.
    Owner owner = id < viewsOfEach ? Owner::Room : Owner::Me;
    if (!m_client.m_factory || !MaySpawn(path, owner))
    {
        Log::Error(Format("{0} can't be spawned for {1}, asked by player {2}", path, owner, sender));
        return {};
    }
    Ref<SceneObject> object = m_client.m_factory->Make(path, position, rotation);
    if (!object)
        return {};
    // The next step relies on MaySpawn having found a SharedView in the template.
    Ref<SharedView> view = object->Get<SharedView>();
    if (!view->SetId(id, std::move(values)))
    {
        Destroy(object);
        return {};
    }
    // The parts are told last, when the view has its id and values.
    for (const Ref<ISpawned>& part : object->GetAll<ISpawned>())
        World::Guard("a spawned object failed", &*object, [&] { part->OnSpawned(sender, m_client.Time(), *view); });
    return object;
}

Ref<SceneObject> RoomViews::Spawn(
    const std::string& path, Vec3 position, Rotation rotation, Owner owner, ValueList values)
{
    int id = NewId(owner);
    // Everything is encoded before the object is made, so values that can't be sent leave no
    // object behind on this client.
    FrameWriter frame(ToService::Spawn);
    frame.Int(id);
    frame.Text(path);
    const RoomCodec& codec = m_client.m_codec;
    if (id == 0 || !codec.Write(frame, position) || !codec.Write(frame, rotation) || !codec.Write(frame, values))
        return {};
    Ref<SceneObject> object = Make(id, path, position, rotation, std::move(values), m_client.Me().actor);
    if (object)
        m_client.Queue(frame.Take());
    return object;
}

void RoomViews::TakeSpawn(int sender, FrameReader& from)
{
    int id = from.Int();
    std::string path = from.Text();
    FrameReader position(from.RawValue());
    FrameReader rotation(from.RawValue());
    FrameReader values(from.RawValue());
    if (!from.HasEndedWell())
        return;
    const RoomCodec& codec = m_client.m_codec;
    Value place = codec.Read(position);
    Value turn = codec.Read(rotation);
    Value list = codec.Read(values);
    if (!place.Is<Vec3>() || !turn.Is<Rotation>() || !list.Is<ValueList>())
        return Log::Warning(Format("dropped: player {0} spawns {1} with unreadable values", sender, path));
    Make(id, path, place.As<Vec3>(), turn.As<Rotation>(), list.As<ValueList>(), sender);
}

void RoomViews::DestroyOf(int actor)
{
    // Integer division gives the actor. The room's ids give 0, so its views stay when the member
    // who spawned them leaves.
    for (const auto& [id, view] : m_views)
        if (id / viewsOfEach == actor && view)
            Destroy(view->Here());
}

void RoomViews::SendCall(const SharedView& view, const std::string& name, const ValueList& arguments)
{
    FrameWriter frame(ToService::Call);
    frame.Int(view.Id());
    frame.Text(name);
    if (m_client.CurrentRoom() && m_client.m_codec.Write(frame, arguments))
        m_client.Queue(frame.Take());
}

void RoomViews::TakeCall(int sender, FrameReader& from)
{
    int id = from.Int();
    std::string name = from.Text();
    FrameReader values(from.RawValue());
    if (!from.HasEndedWell())
        return;
    Value arguments = m_client.m_codec.Read(values);
    // The view must be here already; a call for an unknown id isn't kept for later.
    Ref<SharedView> view = Find(id);
    if (!view || !arguments.Is<ValueList>())
        return Log::Warning(Format("dropped: player {0} calls {1} on view {2}", sender, name, id));
    auto list = arguments.As<ValueList>();
    if (m_client.m_filter && !m_client.m_filter->Accepts(RoomCall{*view, name, list, sender}))
        return Log::Warning(Format("refused: player {0} calls {1} on view {2}", sender, name, id));
    view->Run(name, list);
}

/// Returns the view's encoded state, or none when there is nothing new to send.
std::optional<std::string> RoomViews::StateOf(SharedView& view)
{
    ValueList lists;
    bool isEmpty = true;
    for (const Ref<IStateSource>& part : view.observed)
    {
        // Each part keeps its place, with an empty list if it is missing or has nothing to say,
        // because ReadState matches lists to parts by index.
        ValueList values;
        if (part && !World::Guard("a state can't be written", &view, [&] { part->WriteState(values); }))
            return std::nullopt;
        isEmpty &= values.empty();
        lists.push_back(std::move(values));
    }
    FrameWriter written;
    if (isEmpty || !m_client.m_codec.Write(written, lists))
        return std::nullopt;

    // A state that stops changing goes out twice: A, A, A, B sends A, A, nothing, B. SendAllAgain
    // empties m_sentState, which no written state equals, so the next one counts as new.
    bool isNew = written.Bytes() != view.m_sentState;
    bool isRepeat = !isNew && std::exchange(view.m_isStateToRepeat, false);   // tells the others that it has stopped
    if (isNew)
    {
        view.m_sentState = written.Bytes();
        view.m_isStateToRepeat = true;
    }
    return isNew || isRepeat ? std::optional(view.m_sentState) : std::nullopt;
}

void RoomViews::SendStates()
{
    FrameWriter states;
    uint16_t count = 0;
    // Closes the batch: puts the states gathered so far into one frame, under one time and their
    // count, and starts an empty one.
    auto send = [&] {
        if (count == 0)
            return;
        FrameWriter frame(ToService::States);
        frame.Double(m_client.Time());
        frame.Short(std::exchange(count, 0));
        frame.Raw(states.Take());
        states = {};
        m_client.Queue(frame.Take());
    };
    for (const auto& [id, view] : m_views)
    {
        if (!view || view->observed.empty() || !view->IsMine())
            continue;
        if (std::optional<std::string> state = StateOf(*view))
        {
            // The batch is closed before it would grow too large, so a state that is itself above
            // fullFrame travels alone.
            if (states.Size() + state->size() > fullFrame)
                send();
            states.Int(id);
            states.Raw(*state);
            ++count;
        }
    }
    send();
}

void RoomViews::SendAllAgain()
{
    for (const auto& [id, view] : m_views)
        if (view)
            view->m_sentState.clear();
}

void RoomViews::TakeStates(int sender, FrameReader& from)
{
    double time = from.Double();
    std::vector<std::pair<int, std::string_view>> states;
    for (int left = from.Short(); left > 0 && !from.IsBad(); --left)
    {
        int id = from.Int();
        // Only views into the frame's bytes are kept, so they are good for this call and no
        // longer.
        states.emplace_back(id, from.RawValue());
    }
    if (!from.HasEndedWell())
        return;
    // Otherwise a NaN or infinite time would reach m_stateTime of the views.
    if (!std::isfinite(time))
        return Log::Warning(Format("dropped: states without a time from player {0}", sender));
    // From here on each state stands alone: an unreadable one costs only its own view the update.
    for (const auto& [id, state] : states)
    {
        Ref<SharedView> view = Find(id);
        if (!view || view->IsMine())
            continue;   // its object may just have gone, or this client has become master
        FrameReader bytes(state);
        Value lists = m_client.m_codec.Read(bytes);
        if (lists.Is<ValueList>())
            ReadState(*view, lists, time);
        else
            Log::Warning(Format("dropped: an unreadable state of view {0} from player {1}", id, sender));
    }
}

void RoomViews::ReadState(SharedView& view, const Value& state, double time)
{
    auto lists = state.As<ValueList>();
    // Set first, so that it already belongs to the values when the parts read them.
    view.m_stateTime = time;
    // If the two sides observe different numbers of parts, only the places that both have are
    // read. Of the lists {1}, {}, {3} the first and third reach their parts, as an empty one says
    // nothing.
    for (size_t i = 0; i < std::min(lists.size(), view.observed.size()); ++i)
    {
        Ref<IStateSource> part = view.observed[i];
        if (!part || !lists[i].Is<ValueList>())
            continue;
        auto values = lists[i].As<ValueList>();
        if (!values.empty())
            World::Guard("a state can't be read", &view, [&] { part->ReadState(values); });
    }
}
}
