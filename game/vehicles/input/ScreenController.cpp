/*
 * Copies the pressed state of on-screen controls into the touch controller after each update of
 * the input sources, so that game code can read them as ordinary actions.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/input/CodeDevice.h"
#include "engine/input/InputPlayer.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/vehicles/Input.h"
#include "game/vehicles/input/BaseScreenControl.h"
#include "game/vehicles/input/DevicesCustomButtonAttribute.h"

using namespace engine;

namespace Korvane::ScreenControls
{
/// Writes the state of on-screen controls into the buttons of the touch controller.
class ScreenController final : public Component
{
public:
    void Fields(FieldList& fields) override
    {
        Component::Fields(fields);
        fields("buttons", m_buttons);
    }

    void StepActivate() override { InputPlayer::Get().SourcesUpdated.Add(Bind<&ScreenController::Write>(this)); }

    void StepDeactivate() override
    {
        // Once unsubscribed, no later update would correct the buttons, so they are written one
        // last time.
        InputPlayer::Get().SourcesUpdated.Remove(Bind<&ScreenController::Write>(this));
        Write();
    }

private:
    struct Button
    {
        // The tag must be the one Input::TouchController uses, or the ids offered would belong to
        // another device.
        static inline const DevicesCustomButtonAttribute devicesButtonIdChoices{"InputController", "touchController"};

        int devicesButtonId = 0;
        Ref<BaseScreenControl> guiButton;

        void Fields(FieldList& fields) { fields("devicesButtonId", devicesButtonId)("guiButton", guiButton); }
    };

    void Write()
    {
        // An entry without a control, or a component that is no longer live, writes false, so no
        // button stays held.
        for (const Button& button : m_buttons)
            Korvane::Input::TouchController().SetButton(
                button.devicesButtonId, IsLive() && button.guiButton && button.guiButton->IsPressed());
    }

    std::vector<Button> m_buttons;
};

ENGINE_CLASS(ScreenController)
}
