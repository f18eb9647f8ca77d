/*
 * Holds the channels by shared reference: copying the list doesn't copy the options, so a change
 * made through one holder is seen by the others.
 */
#pragma once

#include "game/core/log/ChannelOptions.h"

#include <vector>

namespace KV::Logger
{
/// All channels of the running game.
class LogsManager final : public engine::Object
{
public:
    using ChannelList = std::vector<engine::Ref<ChannelOptions>>;

    LogsManager() = default;
    explicit LogsManager(ChannelList channels) : m_channels(std::move(channels)) {}

    const ChannelList& Channels() const { return m_channels; }
    engine::Ref<ChannelOptions> GetChannel(const std::string& name) const;   // none when unknown

private:
    ChannelList m_channels;
};
}
