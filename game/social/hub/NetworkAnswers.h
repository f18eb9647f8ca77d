#pragma once

#include "game/core/json/Extract.h"

// Reading what social networks answer. Whatever is missing or malformed reads as empty.
namespace KV
{
inline engine::Json ParseAnswer(std::string_view text) { return engine::Json::Parse(text).value_or(engine::Json()); }

/// Returns a text, or a number as text: networks write ids both ways.
inline std::string TextIn(const engine::Json& value) { return value.IsNull() ? "" : AsText(value).value_or(""); }

inline bool FlagIn(const engine::Json& value) { return AsBool(value).value_or(false); }

inline engine::Json FirstIn(const engine::Json& list)
{
    return list.Items().empty() ? engine::Json() : list.Items()[0];
}

inline std::vector<std::string> TextsIn(const engine::Json& list)
{
    std::vector<std::string> texts;
    for (const engine::Json& item : list.Items())
        texts.push_back(TextIn(item));
    return texts;
}

/// Lets a routine wait for a callback: pass on Receiver(), `co_await Until(reply)`, then read `*reply`.
template<class T> class Reply
{
public:
    std::function<void(T)> Receiver() const
    {
        return [value = m_value](T answer) { *value = std::move(answer); };
    }
    bool IsDone() const { return m_value->has_value(); }
    const T& operator*() const { return m_value->value(); }

private:
    std::shared_ptr<std::optional<T>> m_value = std::make_shared<std::optional<T>>();
};
}
