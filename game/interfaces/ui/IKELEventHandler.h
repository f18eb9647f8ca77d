#pragma once

namespace KV
{
class KELParams;
enum class KELEvent : int;

/// Receives every UI event while it is subscribed to KELManager.
class IKELEventHandler
{
public:
    virtual ~IKELEventHandler() = default;

    /// All receivers share the bag, so later ones see what an earlier one adds.
    virtual void KELEventHandler(KELEvent event, KELParams& param) = 0;
};
}
