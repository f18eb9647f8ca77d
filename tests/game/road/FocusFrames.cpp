/*
 * Checks focus frames on behalf of the window and page tests. ExpectFrames selects the controls of
 * a part in turn, lets the caller's function run the game, and ExpectFrame then searches the whole
 * scene for visible frames and measures the one it finds against the control in focus.
 */
#include "tests/game/road/FocusFrames.h"

#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/FocusWay.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/controls/ScrollBar.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{
// Names the control in a failure's trace. The topmost object has no parent and is left out.
std::string PathOf(const Selectable& control)
{
    std::string path;
    for (Ref<SceneObject> object = control.Here(); object->Parent(); object = object->Parent())
        path = "/" + object->Name + path;
    return path;
}

bool Surrounds(const Bounds& outer, const Bounds& inner)
{
    return outer.Contains(inner.Min) && outer.Contains(inner.Max);
}

// The image itself must be fully opaque, while the groups above it only must not be at zero. A
// frame that is still fading in therefore doesn't count, and settle has to last until it is done.
bool IsSeen(const Ref<Image>& image)
{
    bool isSeen = image->IsLive() && image->Shown().a == 1;
    for (const LayoutRect* above = &image->Rect(); above; above = above->Above())
        isSeen &= !above->parts.opacity || above->parts.opacity->Alpha() > 0;
    return isSeen;
}

void ExpectFrame()
{
    const Ref<Selectable> focus = Selection::Current();
    ASSERT_TRUE(focus);
    std::vector<Ref<Image>> frames = FindAll<Image>(Inactive::Skip);
    const Ref<Sprite> look = Resources::Load<Sprite>("UI/Textures/frame_focus");
    std::erase_if(frames, [&](const Ref<Image>& image) { return image->Sprite() != look || !IsSeen(image); });
    ASSERT_EQ(frames.size(), 1);
    const Image& frame = *frames.front();
    EXPECT_TRUE(frame.Here().IsBelow(focus->Here()));
    EXPECT_TRUE(frame.IsOnTop()) << "it may be cut off or covered";
    const Bounds place = frame.Rect().OnCanvas(), control = focus->Rect().OnCanvas();
    // The frame may be larger than its control, but not by much: around a control of 100 by 50 it
    // may take up 160 by 90, which is 1.4 times the size plus 20.
    const Bounds near = Bounds::Around(control.Centre(), control.Size() * 1.4f + Vec3{20, 20, 0});
    EXPECT_TRUE(Surrounds(near, place)) << "it is too large";
    EXPECT_TRUE(Surrounds(frame.Rect().TheCanvas()->Rect().OnCanvas(), place)) << "it leaves the screen";
}
}

void ExpectFrames(const SceneObject& part, const std::function<void()>& settle)
{
    for (const Ref<Selectable>& control : part.AllBelow<Selectable>(Inactive::Skip))
    {
        // The list was collected before the first control was selected, and settling may since
        // have destroyed or disabled some of them, so each is tested again just before its turn. A
        // scroll bar without a target takes no part.
        const bool takesFocus = control && control->IsLive() && control->Interactable() &&
            (control->Target() || !control.As<ScrollBar>()) && Selection::IsInReach(*control);
        if (!takesFocus)
            continue;
        SCOPED_TRACE(PathOf(*control));
        Selection::Select(control);
        settle();
        // A failed ASSERT in there ends only that check, and the next control still gets its turn.
        ExpectFrame();
    }
}
