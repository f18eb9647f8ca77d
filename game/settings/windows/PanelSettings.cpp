/*
 * Builds a settings page from the options of its tab and carries values between IOptions and the
 * controls. OnSetup has to come first, since it supplies the options and the list of elements; the
 * first opening then makes the lines, and each opening fills them again. A player's change goes
 * from the control through its SettingsLine to a callback of the page, which by default raises
 * SettingsChanged and leaves the options themselves untouched.
 */
#include "game/settings/windows/PanelSettings.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/multiplayer/PhotonRegionServer.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/settings/windows/SettingsLine.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelSettings)

namespace
{
/// Options that can't be changed during a battle.
bool BelongsToHangar(GameSettingsParameter type)
{
    constexpr GameSettingsParameter types[] = {GameSettingsParameter::Login, GameSettingsParameter::Account,
        GameSettingsParameter::Language, GameSettingsParameter::Server, GameSettingsParameter::Notifications,
        GameSettingsParameter::Social};
    return std::ranges::count(types, type) > 0;
}

KELItem ControlOf(SettingType kind)
{
    switch (kind)
    {
    case SettingType::Slider:
        return KELItem::Slider;
    case SettingType::Picker:
        return KELItem::Picker;
    case SettingType::PickerCycle:
        return KELItem::PickerCycled;
    case SettingType::Input:
        return KELItem::Input;
    case SettingType::Button:
    case SettingType::ButtonServer:
        return KELItem::Button;
    // Toggle, ToggleShort, ToggleHalf and ToggleTriple share one control and differ in where
    // PlaceLine puts their line.
    default:
        return KELItem::Toggle;
    }
}
}

void PanelSettings::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("tab", m_tab)("isMain", m_isMain)("content", m_content)("toggles", m_toggles);
    fields("lineHeight", m_lineHeight)("lineSpacing", m_lineSpacing);
}

// This tab comes from the view's index, while m_tab picks the elements in OnSetup. Titles and
// raised changes use this one.
SettingsTab PanelSettings::ShownTab() const { return SettingsTab(View().Index()); }
bool PanelSettings::IsBattleMain() const { return m_isMain && NIMBOManager::IsBattle(); }

// The result is null when the tab lacks the option, and also when CreateLines left it out during a
// battle.
Ref<SettingsLine> PanelSettings::LineOf(GameSettingsParameter type) const
{
    const auto line = std::ranges::find(m_lines, type, &SettingsLine::Type);
    return line == m_lines.end() ? nullptr : *line;
}

void PanelSettings::OnSetup(KELParams& param)
{
    m_shownOptions = param.Get<IOptions>();
    // A later setup doesn't remake existing lines, because OnViewOpen creates them only while
    // m_lines is empty.
    m_elements = m_shownOptions->Elements().Get(m_tab);
}

void PanelSettings::OnViewOpen()
{
    if (!m_shownOptions)
        return;
    if (m_lines.empty())
    {
        EnableEvents(true);
        CreateLines();
    }
    // Titles are built from the names of tab and option, as in UI_Opt_Main_MusicVolume.
    for (const Ref<SettingsLine>& line : m_lines)
        line->View().SetWidget("Title", "UI_Opt_" + NameOf(ShownTab()) + "_" + NameOf(line->Type()));
    FillData(/*first*/ true);
}

void PanelSettings::KELEventHandler(KELEvent event, KELParams&)
{
    // A hidden page can skip the update, as its next opening fills it anyway.
    if (event == KELEvent::SettingsUpdate && Here().IsActive())
        FillData(/*first*/ false);
}

// Lines

void PanelSettings::CreateLines()
{
    constexpr float spaceReservedToButton = 150;
    constexpr float mostHeight = 5 * 132;
    Rows rows;
    for (const auto& [type, kind] : m_elements)
    {
        // A skipped option gets no index and no row, so the lines after it close the gap.
        if (IsBattleMain() && BelongsToHangar(type))
            continue;
        SettingsLine& line = AddLine(type, kind);
        // AddLine has already set the index and kind from which PlaceLine works out the position.
        PlaceLine(line, rows);
        if (kind == SettingType::ToggleMulti)
            AddToggles(line);
        else
            AddControl(line);
    }
    // The shares add up to the number of rows: two full lines and four half ones make 4, or 520 at
    // the default interval of 130.
    const float height = rows.share * Interval() + (IsBattleMain() ? spaceReservedToButton : 0);
    // The page's own height is capped, while the content keeps its full height. At scale 1, eight
    // full lines need 1040 and the page shows 660 of them.
    Rect().SetSizeAlong(1, std::min(KELGUI::ResolutionScale() * mostHeight, height));
    if (m_content)
        LayoutRect::Of(*m_content).SetSizeAlong(1, height);
}

/// The lines of the main page open one after another.
SettingsLine& PanelSettings::AddLine(GameSettingsParameter type, SettingType kind)
{
    constexpr float delayOfEachLine = 0.1f, delayOfAllLines = 0.6f;
    SettingsLine& line = *AddChild(KELItem::SettingsLine, m_content).As<SettingsLine>();
    line.SetOption(type, kind);
    line.Rect().SetSizeAlong(1, float(m_lineHeight));
    // The index is taken before push_back, so it counts from 0 and equals the number of earlier
    // lines.
    line.View().SetIndex(int(m_lines.size()));
    line.View().SetSelectedOnStart(m_lines.empty());
    line.View().SetAnimationIBDDelay(KELAnimationEvent::Open, m_isMain ? delayOfEachLine : 0);
    line.View().SetAnimationGlobalDelay(KELAnimationEvent::Open, m_isMain ? delayOfAllLines : 0);
    m_lines.push_back(line);
    return line;
}

/// Short and half lines stand in pairs, triple lines in threes. They come after the full lines.
void PanelSettings::PlaceLine(SettingsLine& line, Rows& rows) const
{
    // Neighbouring numbers are the left and right edge of a column, so moving the pointer by one
    // selects the next column: halfEdges + 1 spans 0.5 to 1.
    constexpr float shortEdges[] = {0, 0.37f, 0.74f}, halfEdges[] = {0, 0.5f, 1}, fullEdges[] = {0, 1},
                    tripleEdges[] = {0, 0.33f, 0.66f, 1};
    constexpr float pairShare = 0.5f, tripleShare = 0.34f;
    const auto place = [&](int row, const float* edges, float share) {
        // Both vertical anchors are at the top edge, so rows go down with negative offsets. Row 2
        // lies at -260 when the interval is 130.
        line.Rect().SetAnchors({edges[0], 1}, {edges[1], 1});
        line.Rect().SetAnchoredPosition({0, -Interval() * float(row)});
        rows.share += share;
    };
    const int before = line.View().Index();
    if (line.ItemType() == SettingType::ToggleShort)
    {
        place(before / 2, shortEdges + rows.shorts++ % 2, pairShare);
        KELDebug::Log(KELDebug::Source::Temp, "SHORT {0}", before + 1);
    }
    else if (line.ItemType() == SettingType::ToggleHalf)
    {
        // Each second half line takes back one row. After two full lines, indices 2 and 3 give 2 -
        // 0 and 3 - 1, both row 2, and index 4 gives 4 - 1, row 3.
        place(before - (rows.halves + 1) / 2, halfEdges + rows.halves % 2, pairShare);
        ++rows.halves;
    }
    else if (line.ItemType() == SettingType::ToggleTriple)
    {
        // Only each complete group of three adds a row. After two full lines, indices 2, 3 and 4
        // all give row 2, and index 5 gives 5 - 3 + 1, row 3.
        place(before - rows.triples + rows.triples / 3, tripleEdges + rows.triples % 3, tripleShare);
        ++rows.triples;
    }
    else
        place(before, fullEdges, 1);
}

void PanelSettings::AddControl(SettingsLine& line)
{
    Ref<KELController> item = line.AddChild(ControlOf(line.ItemType()));
    item->View().SetIndex(line.View().Index());
    line.SetItem(item);
}

/// One toggle for each icon, from the right.
void PanelSettings::AddToggles(SettingsLine& line)
{
    constexpr int firstIndexOffset = 2;
    for (int place = 0; const Ref<Sprite>& icon : m_toggles)
    {
        Ref<KELController> toggle = line.AddChild(KELItem::Toggle);
        // Each further toggle moves two intervals to the left: 0, 260, then 520 by default.
        toggle->Rect().SetAnchoredPosition(toggle->Rect().AnchoredPosition() - Vec2{2 * Interval() * float(place), 0});
        toggle->View().SetWidget("Icon", icon, /*setNativeSize*/ true);
        toggle->View().ShowWidget("Icon");
        // m_lines already contains this line, so on the first line the indices run 3, 2, 1 from
        // right to left.
        toggle->View().SetIndex(int(m_lines.size()) + firstIndexOffset - place++);
        // Each call replaces the one before, so Item() ends up as the last toggle made.
        line.SetItem(toggle);
    }
}

// Values

void PanelSettings::FillData(bool)
{
    for (const Ref<SettingsLine>& line : m_lines)
    {
        const int value = m_shownOptions->GetParameter(line->Type());
        const SettingType kind = line->ItemType();
        // Sliders work in fractions, so a parameter of 45 is shown as 0.45. Kinds that aren't
        // named here keep their present look.
        if (kind == SettingType::Slider)
            line->Item().Setup({float(value) / 100, m_shownOptions->GetMinValueSlider(line->Type())});
        else if (kind == SettingType::Toggle || kind == SettingType::ToggleShort || kind == SettingType::ToggleHalf)
            ShowToggle(*line, value == 1);
    }
}

void PanelSettings::ShowToggle(SettingsLine& line, bool isOn)
{
    // Only the view is changed. No SettingsChanged is raised from here, so filling a page doesn't
    // report its values back as changes.
    line.Item().View().Perform(
        isOn ? KELViewEvent::Select : KELViewEvent::Deselect, /*toggle*/ false, /*simulation*/ true);
}

void PanelSettings::RaiseChange(GameSettingsParameter type, const Value& value) const
{
    KELGUI::Event(KELEvent::SettingsChanged, {ShownTab(), type, value});
}

void PanelSettings::Button(GameSettingsParameter type)
{
    if (type == GameSettingsParameter::Server)
        m_shownOptions->Event(Message::LayoutRequest, {KELWindow::PickServer, m_gameData->AvailablePhotonServers()});
    else if (type == GameSettingsParameter::Social)
        NIMBOManager::Layout(VNPage::Social);
    else
        RaiseChange(type, {});
}
}
