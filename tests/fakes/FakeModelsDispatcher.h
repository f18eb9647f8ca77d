/*
 * Reports one unit number and one model, which the test sets independently of each other.
 */
#pragma once

#include "game/interfaces/economy/IModelsDispatcher.h"
#include "game/interfaces/vehicles/IModel.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Shows the model that a test gives it.
class FakeModelsDispatcher final : public FakeService<IModelsDispatcher>
{
public:
    int selectedUnit = -1;
    engine::Ref<IModel> selectedModel;

    int SelectedUnit() const override { return selectedUnit; }
    engine::Ref<IModel> SelectedModel() const override { return selectedModel; }
    // The view makes no difference: each gets the same number, -1 until the test changes it.
    int GetSelectedUnit(ViewType view) const override { return selectedUnit; }
};
}
