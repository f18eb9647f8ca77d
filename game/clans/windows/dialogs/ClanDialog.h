#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// A panel that a clan tab shows over itself. It is active in the template, so that its widgets can be filled before it
/// is first shown, and deactivates itself when it starts.
class ClanDialog : public VNController
{
public:
    void Show();
    void Hide();

    void OnStart() override;
};
}
