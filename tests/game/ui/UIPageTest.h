#pragma once

#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/IKELEventHandler.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/GameTest.h"
#include "tests/Screenshots.h"
#include "tests/fakes/FakeBank.h"
#include "tests/fakes/FakeInput.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeProfile.h"

namespace KV
{
class KELManager;

/// Writes down the events of the interface.
class EventList final : public engine::Object, public virtual IKELEventHandler
{
public:
    void KELEventHandler(KELEvent event, KELParams& param) override { heard.emplace_back(event, param); }

    int Count(KELEvent event) const
    {
        return int(std::ranges::count(heard, event, [](const auto& entry) { return entry.first; }));
    }
    /// Of the last event of this kind; empty when none came.
    engine::Ref<KELParams> Last(KELEvent event) const
    {
        for (auto entry = heard.rbegin(); entry != heard.rend(); ++entry)
            if (entry->first == event)
                return entry->second;
        return KELParams::Empty();
    }

    std::vector<std::pair<KELEvent, engine::Ref<KELParams>>> heard;
};
}

/// The whole interface with real content, on a screen of 1920 × 1080. `tests/content/` adds a page with every element.
class UIPageTest : public GameTest
{
protected:
    UIPageTest();
    void SetUp() override;
    void Install(engine::Binder& bind) override;

    /// The page, with so many lines in its list.
    void OpenPage(int lines = 12);
    KV::KELView& Page();
    /// An element of the page, by the names of the objects on the way.
    KV::KELView& View(std::string_view path);
    KV::KELManager& Manager();

    // With the mouse. Each takes a frame.
    void MoveTo(const KV::KELView& view);
    void Press(const KV::KELView& view);
    void Release();
    void Click(const KV::KELView& view);

    /// What is on the screen, as a file, when the environment names a folder for PICTURES. It needs a display.
    void Save(const std::string& name);

    engine::Ref<KV::FakeInput> input = Fake<KV::FakeInput>();
    engine::Ref<KV::FakeMainData> mainData = Fake<KV::FakeMainData>();
    engine::Ref<KV::FakeProfile> profile = Fake<KV::FakeProfile>();
    engine::Ref<KV::FakeOptions> options = Fake<KV::FakeOptions>();
    engine::Ref<KV::FakeBank> bank = Fake<KV::FakeBank>();
    engine::Ref<KV::EventList> events = engine::New<KV::EventList>();

private:
    Screenshots m_screenshots;
};
