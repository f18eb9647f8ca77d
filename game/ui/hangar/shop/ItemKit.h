#pragma once

#include "engine/base/Enum.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIBankItem;
class IUnitHangar;
enum class CurrencyType : int;

ENGINE_ENUM(KitType, None = 0, Tank = 1, Silver = 2, Gold = 3, Camouflage = 4, Decal = 5, Vip = 6)

/// One reward of a kit. Its view's index is its place: left, middle, right.
class ItemKit final : public VNController
{
public:
    /// The kit, the kind of reward, and the kit's vehicle. Acts at once.
    using VNController::Setup;
    void Setup(KELParams& param) override;

private:
    void Place();
    void ShowVehicle(const IUnitHangar& unit);
    void ShowPaint(KitType kind, const std::string& picture);
    void ShowPremium(int seconds);
    void ShowMoney(const IUIBankItem& kit, CurrencyType currency);
};
}
