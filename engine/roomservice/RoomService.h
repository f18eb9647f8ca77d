#pragma once

#include "engine/base/objects/Object.h"
#include "engine/roomservice/HostLog.h"
#include "engine/roomservice/RoomLimits.h"

#include <map>
#include <set>

namespace engine
{
class Clock;
class FrameReader;
class ILink;
class LobbyList;
class Random;
class ServedRoom;
enum class Refusal : uint16_t;

/// The relay that hosts the rooms. It processes frames one at a time, which gives each room a total order. All input is
/// untrusted: a client that breaks a rule is disconnected, and the others are unaffected.
class RoomService final : public Object
{
public:
    /// Clients must hold the key, which never travels. Without one everybody gets in.
    RoomService(const Clock& clock, Random& random, RoomLimits limits = {}, std::string key = "");
    ~RoomService() override;

    /// `host` is where the link comes from; empty for this machine.
    void Accept(Ref<ILink> link, const std::string& host = "");
    void Tick();   // reads every link and relays

private:
    struct Guest;
    enum class Stage;

    bool MakePlaceForNewcomer();
    void ServeRoomByRoom();
    void Serve(Guest& guest);
    void LimitBuffers();
    void LimitGrownBuffers();
    void Handle(Guest& guest, const std::string& frame);
    bool MaySend(const Guest& guest) const;
    void CountTraffic(Guest& guest, size_t bytes) const;
    /// Sends the cause to the guest and closes its link.
    void Dismiss(Guest& guest, RoomCause cause, const std::string& why);
    void DismissIdler(Guest& guest);
    void TakeLeave(Guest& guest);

    void Hello(Guest& guest, FrameReader& from);
    void RequireKey(const Guest& guest, const std::string& proof) const;
    void Ping(Guest& guest, FrameReader& from);
    bool MustLookAgain(Guest& guest);
    void Create(Guest& guest, FrameReader& from);
    void Join(Guest& guest, FrameReader& from);
    template<auto call> void PassToRoom(Guest& guest, FrameReader& from);

    void ReadPlayer(Guest& guest, FrameReader& from) const;
    void EnterWantedRoom(Guest& guest);
    void Enter(Guest& guest, ServedRoom& room);
    void Refuse(Guest& guest, Refusal why);
    void ListChangedRooms();
    void UpdateRoomList(Guest& guest, double now);
    void SendRoomList(Guest& guest, bool isNotice);
    double Now() const;

    const Clock& m_clock;
    Random& m_random;
    RoomLimits m_limits;
    std::string m_key;
    double m_start;
    std::vector<std::unique_ptr<Guest>> m_guests;   // in the order of their connection
    std::vector<Ref<ILink>> m_closingLinks;
    std::vector<std::unique_ptr<ServedRoom>> m_rooms;
    std::set<const ServedRoom*> m_changedRooms;   // since their lobbies' lists were updated
    std::map<std::string, std::shared_ptr<LobbyList>> m_lobbies;   // by application id and version
    HostLog m_log;
    size_t m_bytesSinceLimit = 0;   // the most that the buffers can have grown since LimitBuffers
};
}
