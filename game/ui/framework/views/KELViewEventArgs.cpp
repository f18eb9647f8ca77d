/*
 * Fills an event record from the parameter bag and answers other questions through the
 * controller's view. It holds references, so controller and bag must outlive it.
 */
#include "game/ui/framework/views/KELViewEventArgs.h"

#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"

namespace KV
{
// The time is copied here, while Simulated and Nested read the bag at each call.
KELViewEventArgs::KELViewEventArgs(KELController& controller, KELViewEvent viewEvent, KELParams& param)
    : controller(controller),
      viewEvent(viewEvent),
      param(param),
      time(param.Float())
{
}

KELView& KELViewEventArgs::Sender() const { return controller.View(); }
int KELViewEventArgs::Index() const { return Sender().Index(); }
KELItem KELViewEventArgs::Item() const { return Sender().Item(); }
bool KELViewEventArgs::Simulated() const { return param.Bool(); }
bool KELViewEventArgs::Nested() const { return param.Get<bool>(1); }
}
