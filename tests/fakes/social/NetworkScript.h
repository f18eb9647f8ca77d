#pragma once

#include "engine/base/App.h"
#include "engine/net/WebCall.h"

#include <mutex>

/// What the double of a social network answers, and what it was asked. It outlives a restart of the game, as the
/// network does. Answers come a frame later, never inside the call.
class NetworkScript : public engine::Object
{
public:
    std::string uid = "7001";
    bool isLoggedIn = false;
    bool grantsLogin = true;
    /// By the start of a call's text; the longest that fits counts.
    std::map<std::string, std::string> answers;

    /// Returns the text of the last call that starts so, or an empty text.
    std::string LastCall(const std::string& start) const
    {
        std::lock_guard lock(m_mutex);
        auto call = std::find_if(m_calls.rbegin(), m_calls.rend(), [&](auto& text) { return text.starts_with(start); });
        return call == m_calls.rend() ? "" : *call;
    }
    int CountCalls(const std::string& start) const
    {
        std::lock_guard lock(m_mutex);
        return int(std::ranges::count_if(m_calls, [&](auto& text) { return text.starts_with(start); }));
    }

protected:
    /// Records the call as "name key=value key=value" and returns its answer.
    std::string Record(std::string call, const engine::WebFields& fields = {})
    {
        for (const auto& [name, value] : fields)
            call += " " + name + "=" + value;
        std::lock_guard lock(m_mutex);
        m_calls.push_back(call);
        std::string answer;
        for (const auto& [start, text] : answers)
            if (call.starts_with(start))
                answer = text;
        return answer;
    }
    template<class Callback, class... A> static void Answer(Callback callback, A... values)
    {
        engine::App::Post([=] { callback(values...); });
    }

private:
    mutable std::mutex m_mutex;
    std::vector<std::string> m_calls;
};
