#pragma once

#include <cstdint>
#include <utility>

namespace engine
{
namespace detail
{
/// Grows with every program that starts, so that class-wide values begin anew.
inline uint64_t programNumber = 1;
}

/// A class-wide value. Every program starts with a fresh one, so no test sees what another left behind.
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
