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
/// A pair of a bus message and a UI event. Files write "Button" when both have the same name, otherwise
/// "LoadMapComplete=LevelLoaded" with the message first.
struct NIMBOConverterItem
{
    KELEvent kelEvent = KELEvent::None;
    Message message = Message::None;
};
void ReadField(const engine::FieldSource& from, NIMBOConverterItem& to);
engine::Json WriteField(const NIMBOConverterItem& value);

/// The table that converts bus messages to UI events and back.
class NIMBOConverter
{
public:
    /// Returns the map from message to event. If a message has several rows, the last one wins.
    const engine::OrderedMap<Message, KELEvent>& Dictionary() const;

    std::vector<NIMBOConverterItem> items;   // changes after the first call of Dictionary are ignored

private:
    mutable engine::OrderedMap<Message, KELEvent> m_dictionary;
};
void ReadField(const engine::FieldSource& from, NIMBOConverter& to);
engine::Json WriteField(const NIMBOConverter& value);
}
