#pragma once

#include "engine/widgets/Selectable.h"

namespace engine
{
class Template;
class Text;

/// A drop-down list of texts.
class DropDown final : public Selectable
{
public:
    const std::vector<std::string>& Options() const { return m_options; }
    void SetOptions(std::vector<std::string> options);   // the first one is then chosen
    int Index() const { return m_index; }
    void SetIndex(int index);   // limited to the options
    /// The text that is shown; empty without options.
    std::string Caption() const;
    void Show();
    void Hide();
    /// For a gamepad's confirm button: clicks the selected drop-down or option. Returns whether one was selected.
    static bool ClickSelected();
    /// For the way back: closes the list whose drop-down or option is selected. Returns whether one was open.
    static bool HideSelected();
    bool IsShown() const { return m_isShown; }

    /// Raised synchronously when the index changes, also by code.
    Action<int> Changed;

    void PointerClicked() override;
    void Deselected() override;
    void Fields(FieldList& fields) override;
    void StepCreate() override;
    void StepDestroy() override;

private:
    friend class DropDownItem;

    void ShowCaption();
    void SelectionLeft();

    std::vector<std::string> m_options;
    int m_index = 0;
    bool m_isShown = false;
    Ref<Text> m_caption;
    Ref<LayoutRect> m_list;   // visible while the list is open
    Ref<LayoutRect> m_content;   // the options' parent; defaults to the list
    Ref<Template> m_item;   // for each option, with a text on or below it
    Ref<SceneObject> m_listParent;
    Vec2 m_listPlace;   // in its parent
};
}
