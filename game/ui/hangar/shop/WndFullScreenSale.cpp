/*
 * Fills a window with one offer: picture, description, price, an old price where there is one, and
 * a countdown. OnSetup has to run before Init, which draws everything once and turns updates on;
 * from then on only the time text is redrawn. A click hides the window, and the buy button also
 * sends the product's string ID as an event, so the purchase itself is left to whoever handles
 * that event.
 */
#include "game/ui/hangar/shop/WndFullScreenSale.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/economy/IUIFullScreenSale.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/shop/PriceLabel.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndFullScreenSale)

namespace
{
// These are view indices: OnChildClick casts the clicked index to this type, and a number that
// matches neither value does nothing.
enum class SaleButton
{
    Close = 0,
    Buy = 100,
};
}

void WndFullScreenSale::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("buttonBuy", m_buttonBuy);
}

void WndFullScreenSale::OnSetup(KELParams& param) { m_content = param.Get<IUIFullScreenSale>(); }

void WndFullScreenSale::Init()
{
    // Everything below dereferences the offer, and so does the per-second handler that
    // EnableUpdate turns on.
    if (!m_content)
        return;
    View().SetWidget("Background", m_content->Sprite());
    if (m_content->Description().empty())
        KELDebug::Log(KELDebug::Source::Temp, "IUIFullScreenSale.Description is NULL");
    View().SetPlainWidget("Description", m_content->Description().empty() ? "NULL" : m_content->Description().front());
    ShowPrices();
    // Called directly so that the countdown has its text at once and not only at the first tick.
    UpdateEventHandler(KELUpdateType::Sec1);
    EnableUpdate(true);
    m_content->SetSeen();
}

/// Only a vehicle's offer has an old price.
void WndFullScreenSale::ShowPrices()
{
    constexpr float besideIcon = -32, besideOldIcon = -48;
    KELView& button = m_buttonBuy->View();
    if (m_content->Price())
        PriceLabel(*m_content->Price(), m_content->PriceString()).ShowOn(button, "Value", "Icon", besideIcon);
    else
    {
        KELDebug::Log(KELDebug::Source::Temp, "IUIFullScreenSale.Price is NULL");
        button.SetWidget("Value", "NULL");
    }
    // An old price is left out when the offer's ID is 0, even if one is given.
    const bool hasOldPrice = m_content->OldPrice() && m_content->ID() != 0;
    button.EnableWidget("Cross", hasOldPrice);
    if (!hasOldPrice)
        return;
    PriceLabel oldPrice(*m_content->OldPrice());
    oldPrice.ownMoney.reset();   // crossed out, so not what it costs
    oldPrice.ShowOn(button, "OldValue", "OldIcon", besideOldIcon);
}

void WndFullScreenSale::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Sec1)
        View().SetWidget("Time", CountdownText(m_content->Time()));
}

void WndFullScreenSale::OnChildClick(const KELViewEventArgs& e)
{
    const auto button = SaleButton(e.Index());
    if (button == SaleButton::Close || button == SaleButton::Buy)
        KELGUI::Hide({KELWindow::FullScreenSale});
    // Without an offer the buy button only closes the window.
    if (button == SaleButton::Buy && m_content)
        KELGUI::Event(KELEvent::BankBuyProductId, {m_content->StringID()});
}
}
