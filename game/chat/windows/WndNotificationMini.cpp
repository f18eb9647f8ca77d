/*
 * Shows two texts and an optional picture just above the hangar window, in a frame as wide as the
 * longer text needs. The content from OnSetup must be there, as Init has no substitute.
 */
#include "game/chat/windows/WndNotificationMini.h"

#include "engine/base/objects/Creatable.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndNotificationMini)

void WndNotificationMini::OnSetup(KELParams& param) { m_content = param.Get<IUINotificationMini>(); }

void WndNotificationMini::Init()
{
    constexpr float besideTexts = 140, height = 120;
    DrawJustAbove(KELWindow::Hangar);
    KELView& view = View();
    view.SetWidget("Text1", m_content->Text1());
    view.SetWidget("Text2", m_content->Text2());
    if (Ref<Sprite> picture = m_content->Sprite())
        view.SetWidget("Image", picture);
    auto widthOf = [&](const char* name) { return view.GetWidget(name)->Text()->PreferredWidth(); };
    // Preferred widths of 200 and 260 give 260 + 140 = 400.
    Rect().SetSize({std::max(widthOf("Text1"), widthOf("Text2")) + besideTexts, height});
}
}
