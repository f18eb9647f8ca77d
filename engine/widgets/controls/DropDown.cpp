/*
 * Opens a list with one object per option, created from a template, and destroys these objects
 * when it closes. Show moves the list to the canvas and Hide puts it back where it was. A clicked
 * option sets the index, which updates the caption and raises Changed, and then hides the list.
 * The drop-down and its options both report a lost selection to SelectionLeft, which decides
 * whether the list stays open.
 */
#include "engine/widgets/controls/DropDown.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"

namespace engine
{
ENGINE_CLASS(DropDown)

/// One option of a list that is shown.
class DropDownItem final : public Selectable
{
public:
    void PointerClicked() override
    {
        // Listeners of Changed run while the list is still open. Hide comes last because it
        // destroys this option.
        Owner->SetIndex(Index);
        Owner->Hide();
    }
    void Deselected() override
    {
        Selectable::Deselected();
        if (Owner)
            Owner->SelectionLeft();
    }

    Ref<DropDown> Owner;
    int Index = 0;
};

void DropDown::Fields(FieldList& fields)
{
    Selectable::Fields(fields);
    fields("options", m_options)("index", m_index)("caption", m_caption)("list", m_list)("content", m_content)(
        "item", m_item);
    fields("changed", Changed);
}

void DropDown::StepCreate()
{
    Selectable::StepCreate();
    if (m_list)
        m_list->Here().SetActive(false);
    ShowCaption();
}

void DropDown::StepDestroy()
{
    Selectable::StepDestroy();
    if (m_isShown && m_list)
        Destroy(m_list->Here());   // an open list is a child of the canvas
}

void DropDown::SetOptions(std::vector<std::string> options)
{
    // The options of an open list carry indices into the old texts, so the list closes first.
    Hide();
    m_options = std::move(options);
    SetIndex(0);
    // SetIndex returns early when the index was already 0, but the text at 0 may be new.
    ShowCaption();
}

void DropDown::SetIndex(int index)
{
    // Of three options, index 7 becomes 2. Without options the upper limit is 0, not -1.
    index = Limit(index, 0, std::max(int(m_options.size()) - 1, 0));
    if (index == m_index)
        return;
    m_index = index;
    ShowCaption();
    Changed(m_index);
}

// The cast turns a negative index into a huge one, so one comparison covers both ends and an empty
// list.
std::string DropDown::Caption() const { return size_t(m_index) < m_options.size() ? m_options[size_t(m_index)] : ""; }

void DropDown::ShowCaption()
{
    if (m_caption)
        m_caption->SetContent(Caption());
}

// The list

void DropDown::Show()
{
    if (m_isShown || !m_list || !m_item)
        return;
    m_isShown = true;
    LayoutRect& content = m_content ? *m_content : *m_list;
    for (int i = 0; i < int(m_options.size()); ++i)
    {
        Ref<SceneObject> object = Here().TheServices().Create(m_item, {.parent = content.Here()});
        DropDownItem& item = object->Add<DropDownItem>();
        item.Owner = *this;
        item.Index = i;
        item.SetColours(Colours());
        if (Ref<Text> text = object->GetBelow<Text>(Inactive::Include))
        {
            text->SetContent(m_options[size_t(i)]);
            item.SetTarget(text);
        }
        // An option shows the focus as the drop-down does: by its part of the same name, or else by its text.
        if (const Ref<SceneObject> part = Target() ? object->Find(Target()->Here().Name) : nullptr)
        {
            part->SetActive(true);
            item.SetTarget(part->Get<Graphic>());
        }
    }
    m_list->Here().SetActive(true);
    // Hide needs the old parent and position, so they are kept before the list moves to the
    // canvas.
    m_listParent = m_list->Here().Parent();
    m_listPlace = m_list->AnchoredPosition();
    if (Ref<Canvas> canvas = Rect().TheCanvas())
    {
        m_list->Here().SetParent(canvas->Here());   // above everything else
        // The new options and the new parent must be laid out before the list's lower edge is
        // measured.
        m_list->UpdateNow();
        // With y upwards, a list that ends at -40 on a canvas that begins at 0 moves up by 40. A
        // list that fits gives a negative number and stays.
        const float missing = canvas->Rect().OnCanvas().Min.y - m_list->OnCanvas().Min.y;   // below the screen
        m_list->SetAnchoredPosition(m_list->AnchoredPosition() + Vec2{0, std::max(missing, 0.f)});
    }
}

void DropDown::Hide()
{
    // Does nothing when the list is closed. The flag is cleared first, so a SelectionLeft that is
    // reached from the steps below doesn't hide the list again.
    if (!std::exchange(m_isShown, false))
        return;
    m_list->Here().SetParent(m_listParent);
    m_list->SetAnchoredPosition(m_listPlace);
    m_list->Here().SetActive(false);
    // Only what Show has created goes; other children of the content stay.
    for (const Ref<SceneObject>& item : (m_content ? *m_content : *m_list).Here().Children())
        if (item->Get<DropDownItem>())
            Destroy(item);
}

bool DropDown::ClickSelected()
{
    const Ref<Selectable> selected = Selection::Current();
    if (Ref<DropDownItem> option = selected.As<DropDownItem>())
    {
        // The selection returns to the drop-down before the option is destroyed. SelectionLeft
        // accepts the owner, so the list is still open for the click.
        Selection::Select(option->Owner);
        option->PointerClicked();
        return true;
    }
    Ref<DropDown> field = selected.As<DropDown>();
    if (!field)
        return false;
    field->PointerClicked();
    // The focus goes to the chosen option when the click has opened the list. It lies below the
    // list, so leaving the drop-down doesn't close it.
    if (field->m_isShown)
        for (const Ref<DropDownItem>& option : field->m_list->Here().AllBelow<DropDownItem>(Inactive::Skip))
            if (option->Index == field->m_index)
                Selection::Select(option);
    return true;
}

bool DropDown::HideSelected()
{
    const Ref<Selectable> selected = Selection::Current();
    const Ref<DropDownItem> option = selected.As<DropDownItem>();
    const Ref<DropDown> field = option ? option->Owner : selected.As<DropDown>();
    if (!field || !field->m_isShown)
        return false;
    Selection::Select(field);
    field->Hide();
    return true;
}

void DropDown::PointerClicked()
{
    if (!Interactable())
        return;
    m_isShown ? Hide() : Show();
}

void DropDown::Deselected()
{
    Selectable::Deselected();
    SelectionLeft();
}

/// Closes the list when the selection moves to anything but its own options.
void DropDown::SelectionLeft()
{
    // This relies on the selection having changed already when Deselected is called. No selection
    // at all closes the list too.
    Ref<Selectable> now = Selection::Current();
    if (m_isShown && !(now && (now->Here().IsBelow(m_list->Here()) || now == Ref<Selectable>(*this))))
        Hide();
}
}
