/*
 * Builds the row of choices in a settings line and passes clicks on to that line. OnSetup makes an
 * entry for each place that has none yet and reuses the others, then marks the selected and the
 * disabled ones. Places and the selected number count from the right, while the index given to an
 * entry counts from the left.
 */
#include "game/settings/windows/SettingsPicker.h"

#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/settings/windows/SettingsLine.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SettingsPicker)

void SettingsPicker::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("spacing", m_spacing)("entry", m_entry);
}

void SettingsPicker::OnSetup(KELParams& param)
{
    const int count = param.Get<int>(0);
    const int selected = param.Get<int>(1);
    auto labels = param.Get<std::vector<std::string>>();
    // Places without a label get an empty one, which disables their entry below.
    labels.resize(count);
    for (int place = 0; place < count; ++place)
    {
        // With three choices, place 0 gets index 2, place 1 index 1 and place 2 index 0.
        if (place == int(m_items.size()))
            AddEntry(count - 1 - place, labels[place]);
        KELView& entry = m_items[place]->View();
        if (place == selected)
            entry.Select();
        if (labels[place].empty())
            entry.Disable();
    }
}

void SettingsPicker::AddEntry(int index, const std::string& label)
{
    Ref<KELController> entry = AddChild(m_entry);
    const float step = entry->Rect().Width() + float(m_spacing);
    entry->View().SetIndex(index);
    // The size is still the number of entries to the right: at width 100 and spacing 10 the third
    // goes to -220, and the row becomes 330 wide.
    entry->Rect().SetAnchoredPosition({-step * float(m_items.size()), 0});
    entry->View().SetWidget("Text", Replaced(label, "~", ""));
    if (label.starts_with('~'))
        entry->View().Disable();
    m_items.push_back(entry);
    Rect().SetSizeAlong(0, step * float(m_items.size()));
}

void SettingsPicker::OnChildClick(const KELViewEventArgs& e) { SettingsLine::Of(*this).PickerClick(e.Index()); }
}
