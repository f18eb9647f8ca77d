/*
 * Gathers what devices report about keys and text, and hands strokes to the game a frame at a
 * time. Set, Edit and Type write to the shared Keys; BeginFrame moves the waiting strokes to where
 * Typed reads them and advances the buttons. WantText steers how long text is wanted and when
 * repeats are dropped. The clipboard keeps its own copy beside the system's.
 */
#include "engine/input/Keyboard.h"

#include "engine/base/Global.h"
#include "engine/base/text/Printable.h"
#include "engine/input/DeviceButton.h"

namespace engine
{
namespace
{
struct Keys
{
    std::array<DeviceButton, size_t(Key::Count)> buttons;
    std::vector<KeyStroke> typed;
    std::vector<KeyStroke> typing;   // for the next frame
    bool wantsText = false;
    bool isTextOver = false;   // from the next frame on
    bool ignoresRepeats = false;   // of a key that has been held since before the text was wanted
    bool hasShift = false;
    bool hasControl = false;
};
Global<Keys> keys;

DeviceButton& ButtonOf(Key key) { return keys->buttons[size_t(key)]; }

/// Only the key that went down last repeats.
void Take(KeyStroke stroke, bool isRepeat)
{
    // The first stroke that isn't a repeat clears the flag, and from then on repeats pass too. If
    // W is held as text is switched on, its repeats are dropped until, say, E goes down.
    keys->ignoresRepeats &= isRepeat;
    if (!keys->ignoresRepeats)
        keys->typing.push_back(std::move(stroke));
}
}

bool Keyboard::Held(Key key) { return ButtonOf(key).Held(); }
bool Keyboard::Pressed(Key key) { return ButtonOf(key).Pressed(); }
bool Keyboard::Released(Key key) { return ButtonOf(key).Released(); }
bool Keyboard::AnyPressed() { return std::ranges::any_of(keys->buttons, &DeviceButton::Pressed); }

namespace
{
Global<std::string (*)(Key)> layout;
}

std::string Keyboard::SignOf(Key key)
{
    // Without a layout, or when it gives no sign, the key's name has to serve: "Digit1" becomes
    // "1".
    if (const std::string sign = *layout ? (*layout)(key) : ""; !sign.empty())
        return sign;
    std::string name = NameOf(key);
    for (std::string_view prefix : {"Pad", "Digit"})
        if (name.starts_with(prefix))
            name.erase(0, prefix.size());
    return name;
}

void Keyboard::UseLayout(std::string (*signOf)(Key)) { layout = signOf; }

const std::vector<KeyStroke>& Keyboard::Typed() { return keys->typed; }

void Keyboard::WantText(bool wanted)
{
    // Has to run before wantsText changes: only the switch from off to on starts ignoring repeats,
    // not asking again while typing.
    keys->ignoresRepeats |= wanted && !keys->wantsText;
    keys->wantsText |= wanted;
    // A later call with true in the same frame takes back the end.
    keys->isTextOver = !wanted;
}

bool Keyboard::WantsText() { return keys->wantsText; }

void Keyboard::Set(Key key, bool isDown)
{
    ButtonOf(key).Set(isDown);
    if (key == Key::LeftShift || key == Key::RightShift)
        keys->hasShift = isDown;
    else if (key == Key::LeftControl || key == Key::RightControl)
        keys->hasControl = isDown;
}

void Keyboard::Edit(Key key, bool isRepeat) { Take({"", key, keys->hasShift, keys->hasControl}, isRepeat); }
void Keyboard::Type(const std::string& text, bool isRepeat) { Take({text}, isRepeat); }

void Keyboard::BeginFrame()
{
    for (DeviceButton& button : keys->buttons)
        button.BeginFrame();
    keys->typed = std::exchange(keys->typing, {});
    keys->wantsText &= !keys->isTextOver;
}

// The clipboard

namespace
{
Global<std::string> copied;
Global<Clipboard::System> clipboard;
}

/// In one line: a terminal runs each line that is pasted into it, and a server's content can copy texts too.
void Clipboard::Write(const std::string& text)
{
    // Kept even if the system takes the text, since Read falls back on it when there is no read
    // function.
    copied = Printable(text, text.size());
    if (clipboard->write)
        clipboard->write(*copied);
}

std::string Clipboard::Read() { return clipboard->read ? clipboard->read() : *copied; }

void Clipboard::Use(System system) { clipboard = system; }
}
