#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Action.h"
#include "engine/base/objects/Injected.h"

namespace KV
{
class ILogger;

/// Whether the device has what an analytics library needs.
ENGINE_ENUM(DependencyStatus, Available, UnavailableOther)

/// Takes the place of an attribution or analytics library. It writes events to the log channel "adsServices"; nothing
/// leaves the machine.
class EventSink final : public engine::Object
{
public:
    using Values = engine::OrderedMap<std::string, std::string>;

    /// Raised by whoever learns where the installation came from.
    engine::Action<const std::string&> ConversionDataReceived;
    engine::Action<const std::string&, const Values&> EventSent;

    DependencyStatus dependencies = DependencyStatus::Available;   // a log channel needs nothing

    static std::string Listed(const Values& values);

    void Configure(const Values& settings);
    void Send(const std::string& name, const Values& values = {});

private:
    engine::Injected<ILogger> m_logger{"adsServices"};
};
}
