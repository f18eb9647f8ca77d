/*
 * Switches the login buttons of a product on or off and offers plain buttons that callers ask for
 * anew in each frame. Button creates such a button on the first call with a label, marks it as
 * wanted and hands over a click; StepLate then hides those that nobody asked for.
 */
#include "game/social/vk/VKAuth.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/IPointerTarget.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VKAuth)

class VKAuth::PlainButton final : public Component, public virtual IPointerTarget
{
public:
    void PointerClicked() override { wasClicked = true; }

    // Stays set until Button reads it, so a click between two calls is not lost.
    bool wasClicked = false;
    bool isWanted = false;   // in this frame
};

void VKAuth::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("CBButtons", m_cobaltineButtons)("MXButtons", m_meridexButtons);
    fields.Operation("LoginVK", this, &VKAuth::LoginVK).Operation("NotNow", this, &VKAuth::NotNow);
}

void VKAuth::StepCreate() { m_instance = Ref<VKAuth>(this); }

void VKAuth::EnableButtons(bool enable) { EnableButtons(enable, GameData::CurInterface()); }

void VKAuth::EnableButtons(bool enable, Interface product)
{
    const OrderedMap<Interface, std::vector<Ref<SceneObject>>> buttonsSets = {
        {Interface::Cobaltine, m_cobaltineButtons}, {Interface::Meridex, m_meridexButtons}};
    for (const Ref<SceneObject>& button : buttonsSets.Get(product))
        button->SetActive(enable);
}

bool VKAuth::Button(const std::string& label)
{
    constexpr Vec2 size{200, 24};
    // The lookup inserts an empty entry for a new label, and the reference lets the code below
    // fill it in place.
    Ref<PlainButton>& button = m_plainButtons[label];
    if (!button)
    {
        SceneObject& object = MakeObject(label, Here());
        LayoutRect::Of(object).SetSizeDelta(size);
        // The new label is already counted in the map's size, hence the minus one: the first
        // button lies at 0, the second at -24, the third at -48.
        LayoutRect::Of(object).SetAnchoredPosition({0, -size.y * float(m_plainButtons.size() - 1)});
        object.Add<Text>().SetContent(label);
        button = object.Add<PlainButton>();
    }
    button->isWanted = true;
    // Reading the click clears it, so one click is reported once.
    return std::exchange(button->wasClicked, false);
}

void VKAuth::StepLate()
{
    // Reads the mark and resets it for the next frame, so this has to run after the frame's calls
    // of Button.
    for (const auto& [label, button] : m_plainButtons)
        button->Here().SetActive(std::exchange(button->isWanted, false));
}
}
