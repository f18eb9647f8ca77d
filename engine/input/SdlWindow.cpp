#include "engine/input/SdlWindow.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"

#include <SDL.h>
#include <SDL_syswm.h>

namespace engine
{
namespace
{
void Write(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

std::string Read()
{
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

Key KeyOf(SDL_Scancode code)
{
    static const std::map<SDL_Scancode, Key> others = {{SDL_SCANCODE_0, Key::Digit0}, {SDL_SCANCODE_LEFT, Key::Left},
        {SDL_SCANCODE_RIGHT, Key::Right}, {SDL_SCANCODE_UP, Key::Up}, {SDL_SCANCODE_DOWN, Key::Down},
        {SDL_SCANCODE_HOME, Key::Home}, {SDL_SCANCODE_END, Key::End}, {SDL_SCANCODE_PAGEUP, Key::PageUp},
        {SDL_SCANCODE_PAGEDOWN, Key::PageDown}, {SDL_SCANCODE_INSERT, Key::Insert}, {SDL_SCANCODE_DELETE, Key::Delete},
        {SDL_SCANCODE_BACKSPACE, Key::Backspace}, {SDL_SCANCODE_RETURN, Key::Enter}, {SDL_SCANCODE_ESCAPE, Key::Esc},
        {SDL_SCANCODE_TAB, Key::Tab}, {SDL_SCANCODE_SPACE, Key::Space}, {SDL_SCANCODE_GRAVE, Key::BackQuote},
        {SDL_SCANCODE_MINUS, Key::Minus}, {SDL_SCANCODE_EQUALS, Key::Equals}, {SDL_SCANCODE_COMMA, Key::Comma},
        {SDL_SCANCODE_PERIOD, Key::Period}, {SDL_SCANCODE_SLASH, Key::Slash}, {SDL_SCANCODE_KP_PLUS, Key::PadPlus},
        {SDL_SCANCODE_KP_MINUS, Key::PadMinus}, {SDL_SCANCODE_KP_ENTER, Key::PadEnter},
        {SDL_SCANCODE_LSHIFT, Key::LeftShift}, {SDL_SCANCODE_RSHIFT, Key::RightShift},
        {SDL_SCANCODE_LCTRL, Key::LeftControl}, {SDL_SCANCODE_RCTRL, Key::RightControl},
        {SDL_SCANCODE_LALT, Key::LeftAlt}, {SDL_SCANCODE_RALT, Key::RightAlt}};

    // Ranges of keys that SDL numbers in the same order as Key.
    for (auto [first, last, key] : {std::tuple(SDL_SCANCODE_A, SDL_SCANCODE_Z, Key::A),
             {SDL_SCANCODE_1, SDL_SCANCODE_9, Key::Digit1}, {SDL_SCANCODE_F1, SDL_SCANCODE_F12, Key::F1}})
        if (code >= first && code <= last)
            return Key(int(key) + code - first);
    auto other = others.find(code);
    return other == others.end() ? Key::Other : other->second;
}

/// Letters only: what else a text names has the same sign on all keyboards. Keys of a layout without Latin letters bear
/// those of the US layout too.
std::string LetterOn(Key key)
{
    constexpr SDL_Keycode latinEnd = 0x250;
    if (key < Key::A || key > Key::Z)
        return "";
    const SDL_Keycode symbol = SDL_GetKeyFromScancode(SDL_Scancode(SDL_SCANCODE_A + int(key) - int(Key::A)));
    return symbol < latinEnd ? SDL_GetKeyName(symbol) : "";
}

/// Editing shortcuts use the key's symbol in the current layout, not its position.
Key EditKeyOf(const SDL_Keysym& key)
{
    bool isLetter = key.sym >= SDLK_a && key.sym <= SDLK_z;
    return isLetter ? Key(int(Key::A) + key.sym - SDLK_a) : KeyOf(key.scancode);
}

bool IsEnter(const SDL_Event& event)
{
    const bool isKey = event.type == SDL_KEYDOWN || event.type == SDL_KEYUP;
    return isKey && KeyOf(event.key.keysym.scancode) == Key::Enter;
}

/// Enter may open a line to type into. The letters that follow it at once are already read with it, and SDL makes texts
/// of them only if that was switched on before.
int TranslateAfterEnter(void*, SDL_Event* event)
{
    if (IsEnter(*event))
        SDL_StartTextInput();
    return 0;
}

constexpr PadButton padButtons[] = {PadButton::A, PadButton::B, PadButton::X, PadButton::Y, PadButton::Back,
    PadButton::Guide, PadButton::Start, PadButton::LeftStick, PadButton::RightStick, PadButton::LeftShoulder,
    PadButton::RightShoulder, PadButton::Up, PadButton::Down, PadButton::Left, PadButton::Right};

/// The window's X11 handles; none under another display system.
std::optional<SDL_SysWMinfo> X11Of(SDL_Window* window)
{
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    const bool isX11 = SDL_GetWindowWMInfo(window, &info) && info.subsystem == SDL_SYSWM_X11;
    return isX11 ? std::optional(info) : std::nullopt;
}
}

std::unique_ptr<SdlWindow> SdlWindow::Open(const std::string& title, PixelSize size)
{
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");   // no synthetic mouse events for touches
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    // The drawer needs X11. Without it SDL would take another driver, whose window is invisible and gets no keys.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "x11", SDL_HINT_OVERRIDE);
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) != 0)
    {
        Log::Error(std::string("there is no screen: ") + SDL_GetError());
        return nullptr;
    }
    SDL_DisableScreenSaver();

    // Without post-processing the scene is drawn straight into the window, and outlines need its stencil buffer.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_Window* window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.width,
        size.height, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    if (!window)
    {
        Log::Error(std::string("the window can't be opened: ") + SDL_GetError());
        SDL_Quit();
        return nullptr;
    }
    return std::unique_ptr<SdlWindow>(new SdlWindow(window));
}

SdlWindow::SdlWindow(SDL_Window* window) : m_window(window)
{
    Clipboard::Use({&Write, &Read});
    Keyboard::UseLayout(&LetterOn);
    SDL_AddEventWatch(&TranslateAfterEnter, nullptr);
}

SdlWindow::~SdlWindow()
{
    Clipboard::Use({});
    Keyboard::UseLayout(nullptr);
    SDL_DestroyWindow(m_window);
    SDL_Quit();
}

// Devices

void SdlWindow::Poll()
{
    if (const bool isTyping = Keyboard::WantsText(); isTyping != bool(SDL_IsTextInputActive()))
        isTyping ? SDL_StartTextInput() : SDL_StopTextInput();
    // What follows an Enter is for the next frame, when the game has answered it. So is what follows its release, or
    // the next Enter would count as pressed a frame after its text.
    SDL_Event event{};
    while (!IsEnter(event) && SDL_PollEvent(&event))
        Take(event);
    ShowCursor();
}

void SdlWindow::ShowCursor()
{
    if (m_isCursorLocked != Cursor::IsLocked())
    {
        m_isCursorLocked = Cursor::IsLocked();
        SDL_SetRelativeMouseMode(m_isCursorLocked ? SDL_TRUE : SDL_FALSE);
    }
    if (m_isCursorVisible != Cursor::IsVisible())
    {
        m_isCursorVisible = Cursor::IsVisible();
        SDL_ShowCursor(m_isCursorVisible ? SDL_ENABLE : SDL_DISABLE);
    }
}

void SdlWindow::Take(const SDL_Event& event)
{
    switch (event.type)
    {
    case SDL_QUIT:
        return App::Quit();
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED)
            (*App::FocusGained)();
        else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            ReleaseMouse();
        return;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        Keyboard::Set(KeyOf(event.key.keysym.scancode), event.type == SDL_KEYDOWN);
        m_isRepeat = event.key.repeat;
        if (event.type == SDL_KEYDOWN)
            Keyboard::Edit(EditKeyOf(event.key.keysym), m_isRepeat);
        return;
    case SDL_TEXTINPUT:
        return Keyboard::Type(event.text.text, m_isRepeat);
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_MOUSEWHEEL:
        return TakeMouse(event);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return TakeFinger(event);
    default:
        return TakePad(event);
    }
}

/// The engine counts pixels from the lower left corner.
Vec2 SdlWindow::FromBelow(float x, float y) const { return {x, float(Size().height - 1) - y}; }

void SdlWindow::TakeMouse(const SDL_Event& event)
{
    auto setButton = [&](bool isDown) {
        Pointer::MoveTo(FromBelow(float(event.button.x), float(event.button.y)));
        for (auto [button, number] : {std::pair(SDL_BUTTON_LEFT, 0), {SDL_BUTTON_RIGHT, 1}, {SDL_BUTTON_MIDDLE, 2}})
            if (event.button.button == button)
                Pointer::Set(number, isDown);
    };
    if (event.type == SDL_MOUSEWHEEL)
        Pointer::Turn(event.wheel.preciseY);
    else if (event.type != SDL_MOUSEMOTION)
        setButton(event.type == SDL_MOUSEBUTTONDOWN);
    else if (m_isCursorLocked)
        Pointer::MoveBy({float(event.motion.xrel), -float(event.motion.yrel)});
    else
        Pointer::MoveTo(FromBelow(float(event.motion.x), float(event.motion.y)));
}

/// When the window loses the focus, the release of a held button goes to another one. SDL then releases the keys by
/// itself, but not the buttons, and would ignore the next press.
void SdlWindow::ReleaseMouse() const
{
    Pointer::Cancel();
    const std::optional<SDL_SysWMinfo> x11 = X11Of(m_window);
    if (!x11)
        return;
    for (unsigned button = Button1; button <= Button3; ++button)
    {
        XEvent release{};
        release.xbutton = {.type = ButtonRelease, .window = x11->info.x11.window, .button = button};
        XSendEvent(x11->info.x11.display, release.xbutton.window, False, NoEventMask, &release);
    }
}

void SdlWindow::TakeFinger(const SDL_Event& event)
{
    const SDL_TouchFingerEvent& finger = event.tfinger;
    if (event.type == SDL_FINGERDOWN)
        m_fingers[finger.fingerId] = ++m_lastFinger;
    auto known = m_fingers.find(finger.fingerId);
    if (known == m_fingers.end())
        return;
    Touches::Set(known->second, FromBelow(finger.x * float(Size().width), finger.y * float(Size().height)));
    if (event.type == SDL_FINGERUP)
    {
        Touches::Lift(known->second);
        m_fingers.erase(known);
    }
}

void SdlWindow::TakePad(const SDL_Event& event)
{
    if (event.type == SDL_CONTROLLERDEVICEADDED)
        SDL_GameControllerOpen(event.cdevice.which);   // opening enables its events; SDL_Quit closes it
    else if (event.type == SDL_CONTROLLERBUTTONDOWN || event.type == SDL_CONTROLLERBUTTONUP)
    {
        if (event.cbutton.button < std::size(padButtons))
            Gamepads::Set(padButtons[event.cbutton.button], event.type == SDL_CONTROLLERBUTTONDOWN);
    }
    else if (event.type == SDL_CONTROLLERAXISMOTION && event.caxis.axis < SDL_CONTROLLER_AXIS_MAX)
    {
        bool isUpright =
            event.caxis.axis == SDL_CONTROLLER_AXIS_LEFTY || event.caxis.axis == SDL_CONTROLLER_AXIS_RIGHTY;
        float value = float(event.caxis.value) / 32767;
        Gamepads::Set(PadAxis(event.caxis.axis), isUpright ? -value : value, event.caxis.which);   // in SDL's order
    }
}

// The window

bool SdlWindow::IsMinimised() const { return SDL_GetWindowFlags(m_window) & SDL_WINDOW_MINIMIZED; }

int SdlWindow::RefreshRate() const
{
    constexpr int usual = 60;
    SDL_DisplayMode mode{};
    SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(m_window), &mode);
    return std::max(mode.refresh_rate, usual);
}

void SdlWindow::ShowFailure(const std::string& title, const std::string& text)
{
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

std::string SdlWindow::Handle() const
{
    const std::optional<SDL_SysWMinfo> x11 = X11Of(m_window);
    return x11 ? std::to_string(x11->info.x11.window) : "";
}

PixelSize SdlWindow::Size() const
{
    PixelSize size;
    SDL_GetWindowSize(m_window, &size.width, &size.height);
    return size;
}

bool SdlWindow::IsFullScreen() const { return SDL_GetWindowFlags(m_window) & SDL_WINDOW_FULLSCREEN; }

void SdlWindow::SetFullScreen(bool on)
{
    if (HasManager())
        SDL_SetWindowFullscreen(m_window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    else if (on)
        FillScreen();
}

/// Returns whether a window manager is running. X11 needs one for full screen, and a bare display has none.
bool SdlWindow::HasManager() const
{
    const std::optional<SDL_SysWMinfo> x11 = X11Of(m_window);
    if (!x11)
        return true;
    Display* display = x11->info.x11.display;
    Atom name = XInternAtom(display, "_NET_SUPPORTING_WM_CHECK", False), type = 0;
    int format = 0;
    unsigned long count = 0, rest = 0;
    unsigned char* value = nullptr;
    XGetWindowProperty(
        display, DefaultRootWindow(display), name, 0, 1, False, AnyPropertyType, &type, &format, &count, &rest, &value);
    if (value)
        XFree(value);
    return count > 0;
}

void SdlWindow::FillScreen()
{
    SDL_Rect screen;
    SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(m_window), &screen);
    SDL_SetWindowPosition(m_window, screen.x, screen.y);
    SDL_SetWindowSize(m_window, screen.w, screen.h);
}

std::vector<PixelSize> SdlWindow::Resolutions() const
{
    std::vector<PixelSize> sizes;
    int display = SDL_GetWindowDisplayIndex(m_window);
    for (int i = SDL_GetNumDisplayModes(display) - 1; i >= 0; --i)   // SDL begins with the largest
    {
        SDL_DisplayMode mode;
        if (SDL_GetDisplayMode(display, i, &mode) == 0 && (sizes.empty() || sizes.back() != PixelSize{mode.w, mode.h}))
            sizes.push_back({mode.w, mode.h});
    }
    return sizes;
}

void SdlWindow::SetAutoRotation(bool on)
{
    SDL_SetHint(SDL_HINT_ORIENTATIONS, on ? "LandscapeLeft LandscapeRight" : "LandscapeLeft");
}

void SdlWindow::SetSize(PixelSize size)
{
    if (IsFullScreen())
    {
        SDL_DisplayMode wanted{.w = size.width, .h = size.height}, closest;
        if (SDL_GetClosestDisplayMode(SDL_GetWindowDisplayIndex(m_window), &wanted, &closest))
        {
            SDL_SetWindowDisplayMode(m_window, &closest);
            SDL_SetWindowFullscreen(m_window, SDL_WINDOW_FULLSCREEN);
        }
    }
    else
        SDL_SetWindowSize(m_window, size.width, size.height);
}
}
