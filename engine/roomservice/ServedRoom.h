#pragma once

#include "engine/roomservice/RawMap.h"
#include "engine/roomservice/RoomFrames.h"
#include "engine/roomservice/RoomLimits.h"

namespace engine
{
class ILink;
class ServedRoom;

/// A client as the service knows it.
struct RoomMember
{
    Ref<ILink> link;
    std::string name;
    std::string properties;   // still encoded
    ServedRoom* room = nullptr;
    int actor = 0;
    double canSpeakSince = 0;   // it entered, and its share of the service allowed it
    bool isPlayer = false;   // the lobby's list counts it
    bool hasSpawned = false;   // an object of its own
    double lastHeard = 0;
    double masterShareUntil = 0;   // of a replaced master, whose frames for the bots may still be on their way
    double lastActed = 0;   // in its room, where it may also just answer that it is there
    size_t keptInAll = 0;   // objects and events cached for it, also those that have been removed again
    double usedUntil = 0;   // by then its share of the service covers what it has sent
};

/// One room of the service: members, master, properties, and the frames cached for later members. Each handler parses
/// its whole frame before it changes anything.
class ServedRoom
{
public:
    ServedRoom(const RoomLimits& limits, std::string name, std::string lobby);
    /// Maximum, flags, properties and lobby keys.
    void ReadOptions(FrameReader& from);

    const std::string& Name() const { return m_name; }
    const std::string& Lobby() const { return m_lobby; }
    bool IsEmpty() const { return m_members.empty(); }
    bool IsVisible() const { return m_flags & VisibleFlag; }
    bool IsOpen() const { return m_flags & OpenFlag; }
    std::string Listing() const;   // for the lobby, as a value
    std::optional<Refusal> WhyClosed() const;
    bool HasSeat(double now) const;
    /// Whether players have all seats.
    bool IsFull() const;
    /// When all seats are taken, a member who could speak before that time and has spawned nothing.
    RoomMember* Idler(double before) const;
    int BytesPerSecond(const RoomMember& member) const;

    void Enter(RoomMember& member, double now);
    void Leave(RoomMember& member);
    /// Gives the role of a master who does nothing to another member. The old one stays in the room.
    void ReplaceIdleMaster();

    void Set(RoomMember& sender, FrameReader& from);
    void Event(RoomMember& sender, FrameReader& from);
    void Spawn(RoomMember& sender, FrameReader& from);
    void Call(RoomMember& sender, FrameReader& from);
    void States(RoomMember& sender, FrameReader& from);
    void PassMaster(RoomMember& sender, FrameReader& from);

private:
    /// An object or event that is replayed to those who enter later.
    struct KeptFrame
    {
        int sender;
        bool belongsToRoom;   // it stays when the sender leaves, and the master may remove it
        std::string frame;
        std::optional<uint8_t> eventCode;
        size_t contentSize = 0;   // an event's content is the end of its frame
    };

    bool IsMaster(const RoomMember& member) const { return member.actor == m_master; }
    RoomMember* Member(int actor) const;
    bool IsLongAgo(double time) const;
    void MakeMaster(RoomMember& member);
    RoomMember* Successor() const;
    void AnnounceMaster() const;
    bool Owns(const RoomMember& member, int view) const;
    bool MayWrite(const RoomMember& member, const RawMap& changes) const;
    void Keep(RoomMember& sender, KeptFrame kept);
    bool IsOverQuota(const std::function<bool(const KeptFrame&)>& isCounted) const;
    void LimitLegacy();
    void RemoveKept(RoomMember& sender, uint8_t code, std::string_view pattern);
    void SendToAll(const std::string& frame, const RoomMember* except = nullptr) const;

    const RoomLimits& m_limits;
    std::string m_name;
    std::string m_lobby;
    int m_maxPlayers = 0;
    uint8_t m_flags = 0;
    RawMap m_properties;
    RawMap m_listed;   // those of them that the lobby's list shows
    std::vector<std::string> m_lobbyKeys;
    std::vector<RoomMember*> m_members;   // by actor
    /// The `usedUntil` of their last members. The next ones take it over, so coming back brings no new share.
    std::multiset<double> m_freeSeats;
    std::vector<KeptFrame> m_kept;   // in their order
    int m_lastActor = 0;
    int m_master = 0;
};
}
