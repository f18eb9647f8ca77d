/*
 * Connects the profile to the message buses and answers questions that need more than a stored
 * value: name price, login id, premium time, slots and use of consumables. StepStart subscribes
 * and StepDestroy undoes it over the same list of senders. CheckBloc and CheckNews decide when the
 * hangar's entry and prompts may act.
 */
#include "game/data/profile/Profile.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/StaticContainer.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/link/IServerList.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/ui/IUI.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Profile)

std::vector<Ref<ISender>> Profile::Senders() const
{
    // Built anew on each call, so StepDestroy sees which of the services still exist.
    return {m_ui.TheRef(), StaticContainer::Instance(), m_dataHandler.TheRef(), m_sceneManager.TheRef(),
        m_dataContainer.TheRef(), m_socialSettings.TheRef(), m_store.TheRef()};
}

void Profile::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("debug", m_debug);
}

void Profile::StepStart()
{
    for (const Ref<ISender>& sender : Senders())
        sender->AddSubscriber(*this);
    // The link also runs the other way: the interface and the data handler hear what the profile
    // sends.
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_dataHandler.TheRef());
}

void Profile::StepDestroy()
{
    for (const Ref<ISender>& sender : Senders())
        if (sender)
            sender->RemoveSubscriber(*this);
}

// Identity

void Profile::SetPlayerName(const std::string& name)
{
    // Setting the same name again sends no message.
    if (name == m_playerName)
        return;
    m_playerName = name;
    Event(Message::NickChanged);
}

/// The first nickname is free.
Ref<CurrencyValue> Profile::ChangeNickPrice() const
{
    Price price = GameData::options->changeNickPrice;
    // Only the local copy of the price is changed; the shared options keep theirs.
    if (!m_record.nickEntered)
        price.value = 0;
    return price.ToCurrencyValue();
}

bool Profile::IsNewbie() const
{
    const uint64_t* battles = m_battleStatistics->OverallBattleStats().Find("BattlesCount");
    // The limit is inclusive, and a player without a "BattlesCount" is not a newbie.
    return battles && *battles <= GameData::options->battlesAsNewbie;
}

std::string Profile::Region() const { return m_serverList->ServerName(); }

/// Version 1.2 kept a login for each server's mark, and the mark of the last one.
std::string Profile::AppGUID() const
{
    const std::string server = m_serverList->ServerName(), key = server + "_GUID";
    // For a server "A" with the mark "2" this reads "A_GUID2" and falls back to "A_GUID". Without
    // a mark both keys are the same.
    return Prefs::Text(key + Prefs::Text(server + "_Mark"), Prefs::Text(key));
}

/// ./join reads it too, with the address of the server that has issued it, see LoginProof.
void Profile::SetAppGUID(const std::string& id)
{
    const std::string server = m_serverList->ServerName();
    // The old mark has to go, or AppGUID would go on reading the login stored under it instead of
    // the new one.
    Prefs::Delete(server + "_Mark");
    Prefs::Set(server + "_GUID", id);
    Prefs::Set(server + "_LoginAddress", m_serverList->ServerURL());
    Prefs::Save();
}

// Premium time and hangar slots

int Profile::VIPTime() const { return Cut(double(m_record.vipExpiration) - GameData::CorrectedCurrentTimeStamp()); }

// The moment of expiry itself no longer counts as premium.
bool Profile::IsVip() const { return GameData::CorrectedCurrentTimeStamp() < double(m_record.vipExpiration); }

// Falls below zero when the player has more vehicles than slots, so callers should compare with >
// 0.
int Profile::EmptySlots() const { return m_hangarSlots - int(m_mainData->MyUnits().size()); }

Ref<CurrencyValue> Profile::HangarSlotPrice() const
{
    const std::vector<Ref<CurrencyValue>>& prices = m_mainData->HangarSlotPrices();
    // Counts the slots bought so far, which is the index of the next price. With 5 slots, 3 of
    // them from the start and 1 from a kit, it is 1, the second price. Outside the list, -1 gold
    // marks that there is none.
    int next = m_hangarSlots - m_mainData->StartHangarSlots() - SlotsOfKits();
    return next >= 0 && next < int(prices.size()) ? prices[next] : New<CurrencyValue>(CurrencyType::Gold, -1);
}

bool Profile::CanUse(const IConsumable& item) const
{
    const bool isForClans = item.Consumable() && item.Consumable()->IsClansOnly();
    // Items for clans need both a clan and its active maintenance; others pass at once.
    return !isForClans || (m_clan && m_clan->IsMaintenanceActive());
}

// Hangar

void Profile::CheckBloc(bool loadTutorial)
{
    // Until the first key press, calls from elsewhere must not open windows.
    if (!m_entry.IsKeyPressed())
        return;
    if (m_debug)
        Log::Error("Check Block!", this);
    if (m_entry.Open())
        m_prompts.ShowAll();
}

void Profile::CheckNews()
{
    m_prompts.hasClanNews = false;   // when this fails, the next answer tells of them again
    // The news comes with the profile that answers the save, so it can be shown only in the
    // callback. In battle no windows are requested.
    SaveToServer([this](Http::Response&, bool success) {
        if (success && !m_sceneManager->InBattle())
            m_prompts.ShowNews();
    });
}

Routine Profile::DelayerdSend()
{
    // Suspends only this routine; the game goes on during the second.
    co_await Seconds(1);
    Event(Message::LockUI, {false});
    co_await NextFrame();
}
}
