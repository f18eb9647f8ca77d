#include "game/interfaces/ui/KELGUI.h"

using namespace engine;

// There is no manager yet, and without one nothing is delivered or shown.
namespace KV
{
void KELGUI::Event(KELEvent, const ValueList&, float) {}

void KELGUI::Debug(const std::string&, const Value&, bool) {}

void KELGUI::ClearDebug() {}

std::string KELGUI::Localize(const Value& key) { return key.Text(); }
}
