#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
enum class SocialPlatform : int;

/// A line of the linking windows: a network or the e-mail account, with one button. The button starts hidden.
class ItemSocial final : public VNController
{
public:
    /// The index is what the window hears when the button is clicked.
    void Show(SocialPlatform platform, const std::string& title, int index);
    /// An amber button that leads on, or a plain one that undoes something.
    void ShowButton(const std::string& text, bool leadsOn = true);
    /// Shows the e-mail address, or that it is not confirmed yet, in place of the button.
    void ShowLinkedMail();

    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<VNController> m_button;
};
}
