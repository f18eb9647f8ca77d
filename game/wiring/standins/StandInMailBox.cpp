/*
 * Has no mail to look through, so a check for notifications ends at once.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/chat/IMailBox.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInMailBox final : public StandIn<IMailBox>
{
public:
    void CheckNotifications() override {}
};

ENGINE_CLASS(StandInMailBox)
}
