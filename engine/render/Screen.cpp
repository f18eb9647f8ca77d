/*
 * Keeps the display's size and settings in one shared state and passes requests on to the window
 * when there is one. The size then follows the window: Update() compares the two and tells the
 * listeners of a change.
 */
#include "engine/render/Screen.h"

#include "engine/render/Drawer.h"

namespace engine::Screen
{
namespace
{
struct State
{
    Window* window = nullptr;
    PixelSize size{1280, 720};
    bool isFullScreen = false;
    bool isAutoRotating = true;
};
Global<State> state;
}

PixelSize Size() { return state->size; }

// A height of 0 would otherwise divide by zero.
float Aspect() { return float(state->size.width) / float(std::max(state->size.height, 1)); }

void SetSize(PixelSize size)
{
    // With a window this is a request, and the stored size changes in Update(). Without one it
    // takes effect at once.
    if (state->window)
        state->window->SetSize(size);
    else if (state->size != size)
    {
        state->size = size;
        (*SizeChanged)();
    }
}

bool IsFullScreen() { return state->window ? state->window->IsFullScreen() : state->isFullScreen; }

void SetFullScreen(bool on)
{
    if (state->window)
        state->window->SetFullScreen(on);
    // Stored with a window too, so the choice outlasts it.
    state->isFullScreen = on;
}

std::vector<PixelSize> Resolutions() { return state->window ? state->window->Resolutions() : std::vector{state->size}; }

bool IsAutoRotating() { return state->isAutoRotating; }

void SetAutoRotation(bool on)
{
    if (state->window)
        state->window->SetAutoRotation(on);
    state->isAutoRotating = on;
}

std::string Picture()
{
    Drawer* drawer = Drawer::Current();
    return drawer ? drawer->Picture(state->size) : "";
}

void Show(Window* window)
{
    state->window = window;
    Update();
}

void Update()
{
    if (!state->window || state->window->Size() == state->size)
        return;
    // Stored before the event, so that listeners who ask for Size() get the new one.
    state->size = state->window->Size();
    (*SizeChanged)();
}
}
