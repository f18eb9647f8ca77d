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

/// Keys as they are, whatever the action maps say.
namespace Keyboard
{
bool Held(Key key);
bool Pressed(Key key);
bool Released(Key key);
bool AnyPressed();

/// What was typed since the last frame, in order.
const std::vector<KeyStroke>& Typed();
/// Texts come only while somebody wants them.
void WantText(bool wanted);
bool WantsText();

// For devices and tests. It counts from the next frame on.
void Set(Key key, bool isDown);
void Edit(Key key);   // once when it goes down, and again while it repeats
void Type(const std::string& text);
void BeginFrame();
}

namespace Clipboard
{
void Write(const std::string& text);
std::string Read();

/// The system's own one; without it texts stay within the program.
struct System
{
    void (*write)(const std::string& text) = nullptr;
    std::string (*read)() = nullptr;
};
void Use(System system);
}
}
