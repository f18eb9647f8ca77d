#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class Image;
class SceneObject;
class Template;
}

namespace KV
{
class IUIModule;

/// A row of bars, one for each level of a module.
class LevelBars
{
public:
    struct Colours
    {
        engine::Colour reached, next, later;
    };

    /// The index of the bar for the module's next level.
    static size_t NextOf(const IUIModule& module);
    /// The module's delivery time, or what is left of it, as "08 m. 42 s.".
    static std::string TimeText(const IUIModule& module);

    const std::vector<engine::Ref<engine::Image>>& Bars() const { return m_bars; }
    /// Makes the bars anew, unless there are just so many.
    void Build(int count, const engine::Ref<engine::Template>& bar, engine::SceneObject& parent);
    void Clear();
    /// For a parent without a layout. The first bar stands two gaps from the edge.
    void Place(engine::Vec2 size, float gap, float y);
    void Paint(const IUIModule& module, const Colours& colours);

private:
    std::vector<engine::Ref<engine::Image>> m_bars;
};
}
