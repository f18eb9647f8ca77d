#pragma once

#include "engine/base/maths/Math.h"
#include "engine/input/Window.h"

#include <cstdint>
#include <map>
#include <memory>

struct SDL_Window;
union SDL_Event;

namespace engine
{
/// The program's window, and the devices that belong to it.
class SdlWindow final : public Window
{
public:
    /// Returns null and logs the reason when there is no display.
    static std::unique_ptr<SdlWindow> Open(const std::string& title, PixelSize size);
    ~SdlWindow() override;

    /// Passes on the devices' events and applies the cursor's state.
    void Poll();
    bool IsMinimised() const;
    int RefreshRate() const;   // of its display, frames a second
    /// Shows a message box and waits until it is closed.
    static void ShowFailure(const std::string& title, const std::string& text);

    std::string Handle() const override;
    PixelSize Size() const override;
    bool IsFullScreen() const override;
    void SetFullScreen(bool on) override;
    std::vector<PixelSize> Resolutions() const override;
    void SetSize(PixelSize size) override;
    void SetAutoRotation(bool on) override;

private:
    explicit SdlWindow(SDL_Window* window);
    void Take(const SDL_Event& event);
    bool HasManager() const;
    void FillScreen();
    void TakeMouse(const SDL_Event& event);
    void ReleaseMouse() const;
    void TakeFinger(const SDL_Event& event);
    void TakePad(const SDL_Event& event);
    void ShowCursor();
    Vec2 FromBelow(float x, float y) const;

    SDL_Window* m_window;
    std::map<int64_t, int> m_fingers;   // SDL's finger id to touch id
    int m_lastFinger = 0;
    bool m_isCursorVisible = true;
    bool m_isCursorLocked = false;
    bool m_isRepeat = false;   // of the last key, whose text comes next
};
}
