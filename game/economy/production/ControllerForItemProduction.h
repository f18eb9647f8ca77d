/*
 * Declares the link between production screens, profile and server. StepStart joins the bus and
 * StepDestroy leaves it; in between, Reaction is the entry point that leads to the private steps.
 * They share m_productionData, which BuildCatalogue replaces.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/economy/IControllerForItemProduction.h"

namespace KV
{
class IBank;
class IDataContainer;
class IDataHandler;
class IProfile;
class ISender;
class IUI;
class JsonPrefs;
class ProductData;
class Productions;
// Declared with its underlying type so that Report can take it by value; the type must match the
// enum's definition.
enum class DataKey : int;

/// Keeps the production catalogue, sends the map's requests to the game server, and reports the answers to the screens.
class ControllerForItemProduction final : public NodeSenderBase, public virtual IControllerForItemProduction
{
public:
    engine::Ref<ProductData> ProductionData() const override { return m_productionData; }
    void SetProductionData(engine::Ref<ProductData> data) override { m_productionData = data; }

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    // Used to subscribe and to unsubscribe, which keeps the two lists the same.
    std::vector<engine::Ref<ISender>> Senders() const;
    void BuildCatalogue();
    void AnnounceWaitingMines() const;
    void SendRequest(const engine::Params& parameters);
    void OnAnswer(const engine::Params& answer);
    void Report(DataKey key, const Productions& production);
    void ReportError(const JsonPrefs& answer);
    void Tell(const char* text);

    // Null until the first BuildCatalogue or SetProductionData.
    engine::Ref<ProductData> m_productionData;

    engine::Injected<IUI> m_ui;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<IBank> m_bank;
    engine::Injected<IDataHandler> m_dataHandler;
};
}
