#pragma once

#include "engine/input/Key.h"

#include <string>
#include <vector>

namespace engine
{
/// One step of typing: a text, or a key that edits.
struct KeyStroke
{
    std::string text;
    Key key = Key::None;
    bool withShift = false;
    bool withControl = false;
};

/// Raw key states, independent of the action maps.
namespace Keyboard
{
bool Held(Key key);
bool Pressed(Key key);
bool Released(Key key);
bool AnyPressed();

/// What stands on the key in the player's layout: "Q" for Key::A on a French keyboard.
std::string SignOf(Key key);

/// What was typed since the last frame, in order.
const std::vector<KeyStroke>& Typed();
/// Switches text input on at once, or off after this frame, whose keys still belong to the text. A key that is held
/// when it is switched on, such as one that steers, writes nothing.
void WantText(bool wanted);
bool WantsText();

// For devices and tests. It takes effect in the next frame.
void Set(Key key, bool isDown);
void Edit(Key key, bool isRepeat = false);   // once when it goes down, and again while it repeats
void Type(const std::string& text, bool isRepeat = false);
void BeginFrame();
/// The system's layout, which gives an empty sign for a key that it doesn't know.
void UseLayout(std::string (*signOf)(Key));
}

namespace Clipboard
{
void Write(const std::string& text);
std::string Read();

/// The system's clipboard. Without one, copied text stays within the program.
struct System
{
    void (*write)(const std::string& text) = nullptr;
    std::string (*read)() = nullptr;
};
void Use(System system);
}
}
