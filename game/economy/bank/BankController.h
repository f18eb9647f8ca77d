#pragma once

#include "engine/base/objects/Action.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Routine.h"
#include "game/core/bus/SenderBase.h"
#include "game/economy/bank/BankCatalogue.h"
#include "game/economy/bank/platform/IStoreListener.h"
#include "game/interfaces/economy/IBank.h"

namespace KV
{
class CurrencyValue;
class IAppsFlyerImpl;
class IDataHandler;
class ILogger;
class IMainData;
class IMapEntity;
class IOffersController;
class IPlatformStore;
class IProfile;
class ISceneManager;
class ISender;
class IStore;
class IUI;
class IUIBankItem;
class IUniversalAnaliticModule;
class IapBillValidator;
enum class CurrencyType : int;
enum class DonationType : int;
struct IapPayment;
struct StoreProduct;

/// The bank: sells currency, premium time and kits through the platform store or for gold, and leads to vehicles on
/// sale. A store purchase is confirmed only after the game server has checked its receipt.
class BankController final : public NodeSenderBase, public virtual IBank, public virtual IStoreListener
{
public:
    engine::Action<const IapPayment&> OnPurchasedEvent;

    std::vector<engine::Ref<IUIBankItem>> Items() const override;
    std::vector<engine::Ref<IUIBankItem>> SaleItems() const override;
    bool IsInitialized() const override { return m_connection == Connection::Ready; }
    bool IsInitializedProgress() const override { return true; }
    bool Empty() const override;
    bool TypeExists(DonationType type) const override;
    bool AvailabilityCheckDonationType(CurrencyType currency) const override;
    void SendEventuiFullScreenSaleBankOffers(bool needed) override;

    /// Rebuilds the catalogue. Without `update` only while the platform store is not ready.
    void UpdateProducstData(bool update = true);
    /// The cards of vehicles on sale, by vehicle id.
    std::map<int, BankCatalogue::Item> UnitItems() const { return m_catalogue.UnitItems(); }
    BankCatalogue::Item GetPurchasableItemByStringID(const std::string& id) const { return m_catalogue.Find(id); }
    bool ContainsProductById(const std::string& id) const { return bool(m_catalogue.Find(id)); }

    void InitializePurchasing();
    engine::Routine InitializePurchasingDelayedLaunch();
    void BuyProductId(const std::string& productId);
    void BuyVip(const std::string& productID, const CurrencyValue& price);

    void OnInitialized() override;
    void OnInitializeFailed(const std::string& reason) override;
    void ProcessPurchase(const StoreProduct& product) override;
    void OnPurchaseFailed(const StoreProduct& product, const std::string& reason) override;

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    /// To the platform store. After a failure it stays Started until the player asks for another try.
    enum class Connection
    {
        Idle,
        Started,
        Ready,
    };

    std::vector<engine::Ref<ISender>> Senders() const;
    bool HasActive(DonationType type) const;
    void OnProfileUpdated();
    void OnMapLoaded(const IMapEntity& map);
    void OpenPage(const engine::Params& request);
    void OnAnswer(const engine::Params& answer);
    void OnVehicleAnswer(const engine::Params& answer);
    void RebuildAfterAnswer();

    // Buying (BankControllerPurchases.cpp)
    void Buy(const std::string& id);
    void OnVipAnswer(const engine::Params& answer);
    void OnPurchased(const IapPayment& payment);
    void OnDeclined(const IapPayment& payment);
    void OnUndecided(const IapPayment& payment);
    void Lock(bool locked);
    void UnlockAndTell(const char* text);

    BankCatalogue m_catalogue;
    Connection m_connection = Connection::Idle;
    engine::Ref<IapBillValidator> m_validator;
    bool m_areFullScreenSalesWanted = false;
    bool m_vipBought = false;   // is announced at the next map load
    bool m_isPlayerWaiting = false;   // for the outcome of a store purchase

    engine::Injected<IPlatformStore> m_platformStore;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IUI> m_ui;
    engine::Injected<IOffersController> m_offersController;
    engine::Injected<IStore> m_store;
    engine::Injected<ILogger> m_logger{"bank"};
    engine::Injected<IUniversalAnaliticModule> m_analytics{engine::Optional};
    engine::Injected<IAppsFlyerImpl> m_attribution{engine::Optional};
};
}
