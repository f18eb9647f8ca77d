/*
 * Makes, places and tints the bar images that stand for a module's levels. Build comes first,
 * because Place and Paint touch just the bars that exist. The module isn't kept, so the owner
 * calls Paint again when its level changes.
 */
#include "game/ui/hangar/vehicle/modules/LevelBars.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/ui/KELTools.h"

using namespace engine;

namespace KV
{
// Levels count from zero: at level 2 the bars 0 to 2 are reached and bar 3 is next. The result can
// lie past the last bar, so check it before indexing.
size_t LevelBars::NextOf(const IUIModule& module) { return size_t(module.CurrentLevel()->Whole() + 1); }

std::string LevelBars::TimeText(const IUIModule& module)
{
    return KELTools::GetTimeString(
        module.ProgressTime()->Whole(), {.periodsCount = 2, .shortening = true, .showZeros = true, .dots = true});
}

void LevelBars::Build(int count, const Ref<Template>& bar, SceneObject& parent)
{
    if (int(m_bars.size()) == count)
        return;
    Clear();
    for (int level = 0; level < count; ++level)
    {
        Ref<SceneObject> made = Services::Active().Create(bar, {.parent = parent});
        made->Name = "Bar_" + std::to_string(level);
        m_bars.push_back(made->Get<Image>());
    }
}

void LevelBars::Clear()
{
    // The list is emptied before the objects are destroyed, so Bars() no longer hands them out.
    for (const Ref<Image>& bar : std::exchange(m_bars, {}))
        Destroy(bar->Here());
}

void LevelBars::Place(Vec2 size, float gap, float y)
{
    for (size_t i = 0; i < m_bars.size(); ++i)
    {
        m_bars[i]->Rect().SetSizeDelta(size);
        // With bars 30 wide and a gap of 6, they stand at 12, 48 and 84.
        m_bars[i]->Rect().SetAnchoredPosition({2 * gap + float(i) * (gap + size.x), y});
    }
}

void LevelBars::Paint(const IUIModule& module, const Colours& colours)
{
    const size_t next = NextOf(module);
    for (size_t i = 0; i < m_bars.size(); ++i)
        m_bars[i]->SetTint(i < next ? colours.reached : i == next ? colours.next : colours.later);
}
}
