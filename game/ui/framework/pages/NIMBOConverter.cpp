/*
 * Reads and writes the table of message and event pairs and builds a lookup map from it. A row is
 * a text that is split and parsed into both names; writing reverses this and shortens a pair of
 * equal names to one. Dictionary fills its map from the rows when it is first needed.
 */
#include "game/ui/framework/pages/NIMBOConverter.h"

#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"

using namespace engine;

namespace KV
{
void ReadField(const FieldSource& from, NIMBOConverterItem& to)
{
    // Without a "=" there is a single part, which is both front and back, so "Page" names the
    // message and the event alike.
    std::vector<std::string> names = Split(from.json.IsText() ? from.json.Text() : "", "=");
    std::optional<Message> message = Parse<Message>(names.front());
    std::optional<KELEvent> event = Parse<KELEvent>(names.back());
    if (!message || !event)
        return from.Refuse(
            "the name of a message and of an event is expected, such as \"Page\" or \"Login=PlatformLogin\"");
    // Reached only when both names are known, so a refused row leaves the target unchanged. The
    // event comes first here, unlike in the text, because the struct declares it first.
    to = {*event, *message};
}

Json WriteField(const NIMBOConverterItem& value)
{
    std::string message = NameOf(value.message);
    std::string event = NameOf(value.kelEvent);
    return Json(message == event ? message : message + "=" + event);
}

void ReadField(const FieldSource& from, NIMBOConverter& to)
{
    detail::Fielded<std::vector<NIMBOConverterItem>>::Read(from, to.items);
}

Json WriteField(const NIMBOConverter& value)
{
    Json rows = Json::List();
    for (const NIMBOConverterItem& item : value.items)
        rows.Add(WriteField(item));
    return rows;
}

const OrderedMap<Message, KELEvent>& NIMBOConverter::Dictionary() const
{
    // An empty map stands for one not built yet, which saves a separate flag.
    if (m_dictionary.IsEmpty())
        for (const NIMBOConverterItem& item : items)
            m_dictionary.Set(item.message, item.kelEvent);
    return m_dictionary;
}
}
