#pragma once

#include "engine/base/Log.h"
#include "engine/base/objects/Object.h"

#include <optional>
#include <vector>

namespace engine
{
/// The result of an asynchronous operation: a value, an error, or neither.
template<class T> struct Outcome
{
    std::optional<T> value;
    std::optional<std::string> error;
};

/// A handle to a started operation. A routine can await it and then read the value.
template<class T> class Waiting
{
public:
    using Handler = std::function<void(const Outcome<T>&)>;

    Waiting() = default;
    Waiting(std::function<bool()> isWanted, Handler handler)
        : m_state(std::make_shared<State>(State{std::move(isWanted), std::move(handler), std::nullopt}))
    {
    }

    bool IsDone() const { return m_state && m_state->outcome; }
    std::optional<T> Value() const { return IsDone() ? m_state->outcome->value : std::nullopt; }
    /// Cancels the callbacks. The operation may stop.
    void Cancel()
    {
        if (m_state)
            m_state->handler = nullptr;
    }

    // For the running operation
    bool IsWanted() const { return m_state && !m_state->outcome && m_state->handler && m_state->isWanted(); }
    void End(Outcome<T> outcome)
    {
        if (!IsWanted())
            return;
        m_state->outcome = std::move(outcome);
        std::shared_ptr<State> state = m_state;   // the handler may drop this
        std::exchange(state->handler, nullptr)(*state->outcome);
    }

private:
    struct State
    {
        std::function<bool()> isWanted;
        Handler handler;
        std::optional<Outcome<T>> outcome;
    };
    std::shared_ptr<State> m_state;
};

/// The promise through which an operation delivers its result. Only the first result counts.
template<class T> class Answer
{
public:
    explicit Answer(Waiting<T> waiting) : m_waiting(std::move(waiting)) {}

    void Give(T value) { m_waiting.End({std::move(value), std::nullopt}); }
    void GiveNothing() { m_waiting.End({}); }
    void Fail(std::string error) { m_waiting.End({std::nullopt, std::move(error)}); }
    void End(Outcome<T> outcome) { m_waiting.End(std::move(outcome)); }
    /// Returns false once the operation was cancelled; it may then stop silently.
    bool IsWanted() const { return m_waiting.IsWanted(); }

private:
    Waiting<T> m_waiting;
};

/// A lazy asynchronous operation: each `Then` starts it once. It ends with a value (perhaps null), with nothing, or
/// with an error, which is logged if unhandled. A result that is available at once is delivered before `Then` returns.
template<class T> class Pending
{
public:
    using Work = std::function<void(Answer<T>)>;

    Pending() : Pending([](Answer<T> answer) { answer.GiveNothing(); }) {}
    explicit Pending(Work work) : m_work(std::move(work)) {}
    static Pending Of(T value)
    {
        return Pending([value = std::move(value)](Answer<T> answer) { answer.Give(value); });
    }
    static Pending Failed(std::string error)
    {
        return Pending([error = std::move(error)](Answer<T> answer) { answer.Fail(error); });
    }

    /// Starts the operation. The callbacks are dropped when `owner` is destroyed.
    template<class Owner>
    Waiting<T> Then(
        Owner* owner, std::function<void(T)> onValue, std::function<void(const std::string&)> onError = {}) const
    {
        return Begin([owner = Weak<Object>(*Cast<Object>(owner))] { return bool(owner); }, std::move(onValue),
            std::move(onError));
    }
    /// Starts the operation without callbacks, for callers that ignore the result or poll `IsDone`.
    Waiting<T> Start() const
    {
        return Begin([] { return true; }, {}, {});
    }

    /// Returns an operation that runs this one only once and gives its result to all callers.
    Pending Shared() const
    {
        auto desk = std::make_shared<Desk>();
        return Pending([work = m_work, desk](Answer<T> answer) {
            if (desk->outcome)
                return answer.End(*desk->outcome);
            desk->answers.push_back(std::move(answer));
            if (std::exchange(desk->isStarted, true))
                return;
            work(Answer<T>(
                Waiting<T>([] { return true; }, [desk](const Outcome<T>& outcome) { desk->Deliver(outcome); })));
        });
    }

    /// Returns an operation whose value is this one's, transformed by the function.
    template<class F> auto Map(F function) const
    {
        using U = std::invoke_result_t<F, T>;
        return Pending<U>([work = m_work, function = std::move(function)](Answer<U> answer) {
            auto pass = [function, answer](const Outcome<T>& outcome) mutable {
                if (outcome.value)
                    answer.Give(function(*outcome.value));
                else
                    answer.End({std::nullopt, outcome.error});
            };
            work(Answer<T>(Waiting<T>([answer] { return answer.IsWanted(); }, pass)));
        });
    }

private:
    /// The shared state of Shared(): the result and its waiters.
    struct Desk
    {
        bool isStarted = false;
        std::optional<Outcome<T>> outcome;
        std::vector<Answer<T>> answers;

        void Deliver(const Outcome<T>& result)
        {
            outcome = result;
            for (Answer<T>& answer : std::exchange(answers, {}))
                try
                {
                    answer.End(result);
                }
                catch (...)
                {
                    Log::Exception("one of several that share a result failed on it");
                }
        }
    };

    Waiting<T> Begin(std::function<bool()> isWanted, std::function<void(T)> onValue,
        std::function<void(const std::string&)> onError) const
    {
        Waiting<T> waiting(std::move(isWanted),
            [onValue = std::move(onValue), onError = std::move(onError)](const Outcome<T>& outcome) {
                if (outcome.value && onValue)
                    onValue(*outcome.value);
                else if (outcome.error && onError)
                    onError(*outcome.error);
                else if (outcome.error)
                    Log::Error(*outcome.error);
            });
        m_work(Answer<T>(waiting));
        return waiting;
    }

    Work m_work;
};
}
