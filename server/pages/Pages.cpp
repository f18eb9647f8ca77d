#include "server/pages/Pages.h"

#include "server/pages/Html.h"

using Http::Error;

namespace server
{

Pages::Pages()
{
    AddClanPages(*this);
    AddProfilePages(*this);
}

std::string Pages::Refused(Exchange& exchange, Error reason)
{
    static const std::map<Error, const char*> texts{
        {Error::PLAYER_UNKNOWN_TOKEN, "Please open this page from within the game."},
        {Error::SHOP_NOT_ENOUGH_MONEY, "You don't have enough money."},
        {Error::CLAN_INVALID_NAME, "A clan can't have this name."},
        {Error::CLAN_INVALID_DESCRIPTION, "A clan can't have this motto."},
        {Error::CLAN_NAME_ALREADY_EXIST, "Another clan has this name."},
        {Error::CLAN_LOW_LEVEL_FOR_CREATE_CLAN, "Your rank is too low to found a clan."},
        {Error::CLAN_LOW_LEVEL_FOR_JOIN_CLAN, "Your rank is too low to join a clan."},
        {Error::CLAN_MEMBER_ALREADY_IN_CLAN, "You are in a clan already."},
        {Error::CLAN_IS_FULL, "This clan is full."},
        {Error::CLAN_BAN_ON_ENTRY, "You have left a clan a short time ago. Try again tomorrow."},
        {Error::CLAN_PLAYER_ALREADY_ADDED_REQUEST, "You have asked this clan before."},
    };
    Html page(exchange, "Not possible");
    auto text = texts.find(reason);
    page.Notice(text == texts.end() ? "This can't be done now." : text->second);
    return page.Write();
}

}
