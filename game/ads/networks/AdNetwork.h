#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Action.h"

namespace KV
{
/// What an advertising network tells of a placement.
enum class AdEvent
{
    Connected,
    ConnectionFailed,
    Loaded,
    LoadFailed,
    Started,
    Completed,
    Clicked,
    Closed,
    Dismissed,
    Failed,
    AboutToShow,
    VideoAhead,   // the interstitial is a video
    ClickNotRecorded,
};

/// The library of an advertising network. Each video module asks for one under its own name; a module without one has
/// no content. It never raises an event inside a call.
class AdNetwork
{
public:
    using Settings = engine::OrderedMap<std::string, std::string>;

    virtual ~AdNetwork() = default;

    /// The event, and the placement or an error text.
    engine::Action<AdEvent, const std::string&> Events;

    virtual bool IsSupported() const { return true; }   // on this device
    virtual void Connect(const Settings& settings) = 0;
    virtual bool IsConnected() const = 0;
    virtual void Configure(const Settings& settings) {}
    virtual void Load(const std::string& placement) {}
    virtual bool IsReady(const std::string& placement) const = 0;
    virtual void Show(const std::string& placement) = 0;
    virtual void Track(const std::string& name, const Settings& values) {}
};
}
