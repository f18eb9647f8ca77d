#include "engine/base/objects/Creatable.h"
#include "engine/scene/Component.h"

namespace KV
{
/// The place for a browser build's keyboard handling. It has no operations.
class WebGLKeyboardFix final : public engine::Component
{
};

ENGINE_CLASS(WebGLKeyboardFix)
}
