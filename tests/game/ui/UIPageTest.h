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

/// Records all UI events.
class EventList final : public engine::Object, public virtual IKELEventHandler
{
public:
    void KELEventHandler(KELEvent event, KELParams& param) override { heard.emplace_back(event, param); }

    int Count(KELEvent event) const
    {
        return int(std::ranges::count(heard, event, [](const auto& entry) { return entry.first; }));
    }
    /// Returns the parameters of the last such event, or an empty bag.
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

    /// Opens the page with this many lines in its list.
    void OpenPage(int lines = 12);
    KV::KELView& Page();
    /// Returns the view at a path of object names below the page.
    KV::KELView& View(std::string_view path);
    KV::KELManager& Manager();

    // Mouse input. Each call runs one frame.
    void MoveTo(const KV::KELView& view);
    void Press(const KV::KELView& view);
    void Release();
    void Click(const KV::KELView& view);

    /// Saves a screenshot if the environment variable PICTURES names a folder. It needs a display.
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
