#pragma once

#include "engine/base/Object.h"
#include "engine/roomservice/RoomLimits.h"

#include <map>

namespace engine
{
class Clock;
class FrameReader;
class ILink;
class Random;
class ServedRoom;
enum class RoomCause : int;
enum class Refusal : uint16_t;

/// The rooms in which clients meet. Frame after frame, link after link it relays what they send: that alone gives each
/// room one order. What comes in is outside input. A client that breaks a rule loses its link, and the others play on.
class RoomService final : public Object
{
public:
    RoomService(const Clock& clock, Random& random, RoomLimits limits = {});
    ~RoomService() override;

    void Accept(Ref<ILink> link);
    void Tick();   // reads every link and relays

private:
    struct Guest;
    enum class Stage;

    void Serve(Guest& guest);
    void Handle(Guest& guest, const std::string& frame);
    void CountTraffic(Guest& guest, size_t bytes) const;
    /// Tells why, and ends the link.
    void Dismiss(Guest& guest, RoomCause cause, const std::string& why);
    void TakeLeave(Guest& guest);

    void Hello(Guest& guest, FrameReader& from);
    void Ping(Guest& guest, FrameReader& from);
    void Create(Guest& guest, FrameReader& from);
    void Join(Guest& guest, FrameReader& from);
    template<auto call> void PassToRoom(Guest& guest, FrameReader& from);

    void ReadPlayer(Guest& guest, FrameReader& from) const;
    void Enter(Guest& guest, ServedRoom& room);
    void Refuse(Guest& guest, Refusal why);
    bool SendRooms(Guest& guest, bool isNotice, bool evenWithout);
    double Now() const;

    const Clock& m_clock;
    Random& m_random;
    RoomLimits m_limits;
    double m_start;
    std::vector<std::unique_ptr<Guest>> m_guests;   // in the order of their connection
    std::vector<Ref<ILink>> m_closingLinks;
    std::vector<std::unique_ptr<ServedRoom>> m_rooms;
};
}
