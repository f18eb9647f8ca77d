#pragma once

#include "engine/base/Global.h"

#include <string>

namespace engine
{
/// The graphics card in use. Empty in a program without a window.
struct GraphicsCard
{
    std::string name;
    int shaderLevel = 0;   // the OpenGL version times ten: 45 for 4.5
};

inline Global<GraphicsCard> graphicsCard;
}
