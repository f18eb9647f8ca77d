#pragma once

#include "game/core/bus/ISubscriber.h"

namespace KV
{
class VoiceLocale;

/// Speaks a line when it is sent a VoiceRequest.
class IVoiceManager : public virtual ISubscriber
{
public:
    virtual const std::vector<engine::Ref<VoiceLocale>>& Locales() const = 0;
};
}
