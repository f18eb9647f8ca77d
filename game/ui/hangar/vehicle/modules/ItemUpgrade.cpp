/*
 * Fills one row of the module list and keeps it in step with its module. OnSetup stores the
 * module, builds and places the bars, then calls Refresh; a ModuleBought event for the same type
 * swaps the module and calls Refresh again. Refresh repaints the bars and starts a pulse while a
 * delivery runs, and the one-second update then rewrites just the time. The other methods use
 * m_module without a null test, so OnSetup has to come first.
 */
#include "game/ui/hangar/vehicle/modules/ItemUpgrade.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemUpgrade)

void ItemUpgrade::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("barSize", m_barSize)("barsParent", m_barsParent)("barTemplate", m_barTemplate);
    fields("colorCurrent", m_colours.reached)("colorNext", m_colours.next)("colorDefault", m_colours.later);
    fields("maxBarSize", m_maxBarSize)("maxBarSpacing", m_maxBarSpacing);
}

void ItemUpgrade::OnSetup(KELParams& param)
{
    constexpr int gapsPerBar = 5;   // a bar is as wide as so many gaps
    m_module = param.Get<IUIModule>();
    if (!m_module)
        return;
    const int count = m_module->LevelsAmount();
    // The row is measured in gaps: two at each edge, five for each bar and one between neighbours,
    // which makes 6 * count + 3. With a width of 150 and 5 levels, 150 / 33 gives a gap of 4 and
    // bars 20 wide; at 300 the gap would be 9, but m_maxBarSpacing holds it at 6.
    const int gap = std::min(m_maxBarSpacing, int(Rect().SizeDelta().x) / ((gapsPerBar + 1) * count + 3));
    m_bars.Build(count, m_barTemplate, *m_barsParent);
    m_bars.Place({float(std::min(m_maxBarSize, gapsPerBar * gap)), m_barSize.y}, float(gap), 0);
    View().SetWidget("Text", m_module->Name());
    View().SetWidget("Image", NIMBOTools::LoadSprite("Module_" + NameOf(m_module->Type())));
    Refresh();
    EnableEvents(true);
}

void ItemUpgrade::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event != KELEvent::ModuleBought)
        return;
    if (Ref<IUIModule> changed = param.Get<IUIModule>(); changed && changed->Type() == m_module->Type())
    {
        m_module = changed;
        Refresh();
    }
}

void ItemUpgrade::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Sec1)
        ShowTime();
}

void ItemUpgrade::Refresh()
{
    constexpr double pulseTime = 1;   // s
    // The old pulse has to end before the repaint, or it would go on writing its tint over the new
    // colours.
    if (m_barTween)
        m_barTween->Kill();
    // The next bar gets the later colour too, since the pulse starts from the tint it finds and
    // swings to m_colours.next.
    m_bars.Paint(*m_module, {m_colours.reached, m_colours.later, m_colours.later});

    const size_t next = LevelBars::NextOf(*m_module);
    // Past the last level NextOf points beyond the bars, so the size test guards the index used
    // below.
    const bool isUnderWay = m_module->Status() == Status::InProgress && next < m_bars.Bars().size();
    View().EnableWidget("GradientTime", isUnderWay);
    EnableUpdate(isUnderWay);
    ShowTime();
    if (!isUnderWay)
        return;
    Ref<Image> bar = m_bars.Bars()[next];
    m_barTween = Tween::To<Colour>(
        [bar] { return bar->Tint(); }, [bar](Colour tint) { bar->SetTint(tint); }, m_colours.next, pulseTime)
                     .Loops(-1, Loop::BackAndForth)
                     .Bound(*bar);
}

void ItemUpgrade::ShowTime()
{
    View().SetWidget("Time", m_module->Status() == Status::InProgress ? LevelBars::TimeText(*m_module) : "");
}
}
