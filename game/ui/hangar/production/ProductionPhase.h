#pragma once

#include "game/interfaces/economy/GlobalMapTypeButton.h"

namespace KV
{
class Productions;

/// Where a production stands at a moment. It follows from the server's times alone, by the server's own rules, so a
/// card offers to take something exactly when the server pays.
struct ProductionPhase
{
    /// `now` is Unix seconds of the server's clock.
    static ProductionPhase Of(const Productions& production, int64_t now);
    static ProductionPhase Now(const Productions& production);

    GlobalMapTypeButton state = GlobalMapTypeButton::Exchange;
    // While the state is Expect
    const char* captionKey = "";
    int64_t remaining = 0;   // s
    int64_t total = 0;
};
}
