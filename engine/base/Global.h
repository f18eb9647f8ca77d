#pragma once

#include <cstdint>
#include <utility>

namespace engine
{
namespace detail
{
/// Incremented for each Program, which resets all Global values.
inline uint64_t programNumber = 1;
}

/// A static variable that is reset for each Program, so that tests don't affect each other.
template<class T> class Global
{
public:
    T& operator*()
    {
        if (m_program != detail::programNumber)
        {
            m_program = detail::programNumber;
            m_value = T();
        }
        return m_value;
    }
    T* operator->() { return &**this; }
    Global& operator=(T value)
    {
        **this = std::move(value);
        return *this;
    }
    operator const T&() { return **this; }

private:
    T m_value = T();
    uint64_t m_program = 0;
};
}
