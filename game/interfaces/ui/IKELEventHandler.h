#pragma once

namespace KV
{
class KELParams;
enum class KELEvent : int;

/// Hears every event of the interface while it is subscribed at the manager.
class IKELEventHandler
{
public:
    virtual ~IKELEventHandler() = default;

    /// All receivers get the same bag: what one adds, the next ones see.
    virtual void KELEventHandler(KELEvent event, KELParams& param) = 0;
};
}
