#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/ui/KELEvent.h"

namespace engine
{
class FieldSource;
class Json;
}

namespace KV
{
/// A message of the services and the event of the interface that belong together. In files "Button" when they have the
/// same name, else "LoadMapComplete=LevelLoaded", the message first.
struct NIMBOConverterItem
{
    KELEvent kelEvent = KELEvent::None;
    Message message = Message::None;
};
void ReadField(const engine::FieldSource& from, NIMBOConverterItem& to);
engine::Json WriteField(const NIMBOConverterItem& value);

/// The table by which messages become events and events messages.
class NIMBOConverter
{
public:
    /// Of several rows for a message the last one counts.
    const engine::OrderedMap<Message, KELEvent>& Dictionary() const;

    std::vector<NIMBOConverterItem> items;   // read before the first use

private:
    mutable engine::OrderedMap<Message, KELEvent> m_dictionary;
};
void ReadField(const engine::FieldSource& from, NIMBOConverter& to);
engine::Json WriteField(const NIMBOConverter& value);
}
