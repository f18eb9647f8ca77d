#pragma once

namespace engine
{
/// The per-frame state of a key or button. A tap between two frames still lasts one frame, and so does the gap between
/// two quick taps.
class DeviceButton
{
public:
    /// Records the state that the device reports. It can be called at any time.
    void Set(bool isDown)
    {
        m_hasChanged |= isDown != m_isDown;
        m_isDown = isDown;
    }

    void BeginFrame()
    {
        m_wasHeld = m_isHeld;
        m_isHeld = m_hasChanged && m_isDown == m_wasHeld ? !m_wasHeld : m_isDown;
        m_hasChanged = false;
    }

    /// Whether the next frame will show what the device has already reported, such as the end of a tap.
    bool IsBehind() const { return m_isHeld != m_isDown; }

    bool Held() const { return m_isHeld; }
    bool Pressed() const { return m_isHeld && !m_wasHeld; }
    bool Released() const { return !m_isHeld && m_wasHeld; }

private:
    bool m_isDown = false;
    bool m_hasChanged = false;
    bool m_isHeld = false;
    bool m_wasHeld = false;
};
}
