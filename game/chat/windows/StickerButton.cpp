/*
 * Blocks the sticker button for a while after a sticker and counts the time down on it. Rest sets
 * a shared end time and starts ShowRest, which redraws the button in each frame until then. Init
 * starts the same routine, so a button made during a rest joins the count.
 */
#include "game/chat/windows/StickerButton.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/World.h"
#include "engine/widgets/Image.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(StickerButton)

namespace
{
constexpr double restSeconds = 120;
}

void StickerButton::Init()
{
    View().Open();
    RunRoutine(ShowRest());
}

void StickerButton::Rest()
{
    *m_restsUntil = Time().RealTime() + restSeconds;
    RunRoutine(ShowRest());
}

/// The filling and the time in place of the icon show how much of the rest is left.
Routine StickerButton::ShowRest()
{
    Image& filling = *View().GetWidget("Dark")->Image();
    // Without an earlier rest the end is 0, the loop is skipped and the button is simply enabled.
    const double end = m_restsUntil->value_or(0);
    while (Time().RealTime() < end)
    {
        const double left = end - Time().RealTime();
        View().Disable();
        ShowTimeLeft(true);
        View().SetWidget("TimeLeft", KELTools::GetDigitTimeString(int(std::ceil(left))));
        // With 30 of the 120 seconds left, a quarter stays filled.
        filling.SetFillAmount(float(left / restSeconds));
        co_await NextFrame();
    }
    ShowTimeLeft(false);
    filling.SetFillAmount(0);
    View().Enable();
}

void StickerButton::ShowTimeLeft(bool isResting)
{
    View().EnableWidget("TimeLeft", isResting);
    View().EnableWidget("Icon", !isResting);
}

void StickerButton::SetTakesPointer(bool takes)
{
    for (const char* name : {"Icon", "Dark"})
        View().GetWidget(name)->Widget().SetTakesPointer(takes);
}
}
