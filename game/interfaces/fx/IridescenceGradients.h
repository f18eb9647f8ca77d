#pragma once

#include "engine/base/maths/Gradient.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class FieldList;
class Texture;
}

namespace KV
{
/// The colours that a shimmering paint runs through, and how smooth each of them is.
struct IridescenceGradients
{
    static constexpr int texResolution = 256;

    std::string name = "Nameless";
    engine::Gradient colors{{{0, engine::Colour::Yellow}, {1, engine::Colour::Red}}};
    engine::Gradient smoothness{{{0, {0.5f, 0.5f, 0.5f}}, {0.5f, {0.7f, 0.7f, 0.7f}}}};   // its red counts

    /// A new one at each call; the caller keeps it.
    engine::Ref<engine::Texture> Texture() const;
    void Fields(engine::FieldList& fields);
};
}
