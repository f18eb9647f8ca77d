#pragma once

#include "engine/rooms/RoomClient.h"

namespace engine
{
/// The networked objects of a room client: their views by id, spawning, remote calls and states.
class RoomViews
{
public:
    explicit RoomViews(RoomClient& client) : m_client(client) {}

    bool Add(SharedView& view, int id);
    void Remove(const SharedView& view);
    int NewId(Owner owner);
    /// Restarts the view ids after entering a room.
    void Restart();

    Ref<SceneObject> Spawn(const std::string& path, Vec3 position, Rotation rotation, Owner owner, ValueList values);
    void DestroyOf(int actor);
    void SendCall(const SharedView& view, const std::string& name, const ValueList& arguments);
    /// Sends the states of the own views that have changed, and each once more after it has stopped changing.
    void SendStates();
    void SendAllAgain();

    void TakeSpawn(int sender, FrameReader& from);
    void TakeCall(int sender, FrameReader& from);
    void TakeStates(int sender, FrameReader& from);

private:
    Ref<SharedView> Find(int id) const;
    Ref<SceneObject> Make(
        int id, const std::string& path, Vec3 position, Rotation rotation, ValueList values, int sender);
    std::optional<std::string> StateOf(SharedView& view);
    void ReadState(SharedView& view, const Value& state, double time);

    RoomClient& m_client;
    OrderedMap<int, Ref<SharedView>> m_views;
    int m_lastOwn = 0;
    int m_highestOfRoom = 0;
};
}
