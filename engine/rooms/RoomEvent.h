#pragma once

#include "engine/base/Value.h"
#include "engine/roomservice/Delivery.h"

namespace engine
{
class SharedView;

struct RoomEvent
{
    uint8_t code;
    const Value& content;
    int sender;   // may have left when it is a replay
    bool isReplay;   // kept from before this client entered
    Kept kept;   // the service takes AsLongAsRoom from the master only
    Receivers receivers;
};

/// A call that another member made on a view.
struct RoomCall
{
    const SharedView& view;
    const std::string& name;
    const ValueList& arguments;
    int sender;
};

class IRoomEventReceiver
{
public:
    virtual ~IRoomEventReceiver() = default;
    virtual void OnRoomEvent(const RoomEvent& event) = 0;
};

/// Validates what other members send before any handler sees it.
class IRoomFilter
{
public:
    virtual ~IRoomFilter() = default;
    virtual bool Accepts(const RoomEvent& event) = 0;
    virtual bool Accepts(const RoomCall& call) = 0;
};
}
