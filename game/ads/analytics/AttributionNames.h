/*
 * Holds the texts under which attribution events and their values are sent, in three namespaces:
 * player values, event names and value names. AppsFlyerImpl pairs an event name with a list of
 * value names and passes both to the sink. The texts are what a receiver matches, so changing one
 * splits an event's past from its future, while renaming a constant changes nothing outside the
 * code. Being inline, the constants can be included in many source files and still be one object
 * each.
 */
#pragma once

// The names of the attribution service's events and of their values

namespace KV::AFAnalyticsParameterName
{
// Goes with the tutorial, daily bonus, level and battle events; the purchase events carry no
// player id.
inline constexpr const char* PLAYER_ID = "player_id";
}

namespace KV::AFInAppEventType
{
// Sent with the player id and the level reached.
inline constexpr const char* LEVEL_ACHIEVED = "af_level_achieved";
// Sent with revenue, currency and product id.
inline constexpr const char* PURCHASE = "af_purchase";
// Sent with revenue, the content type "VIP" and the product code, but without a currency.
inline constexpr const char* PURCHASE_VIP = "af_purchase_vip";
// Has the values of a purchase, except that the amount is a price and not revenue.
inline constexpr const char* PURCHASE_NOT_VALIDATED = "purchase_not_validated";
// Adds a reason to price, currency and product id.
inline constexpr const char* PURCHASE_FAILED = "purchase_failed";
// Gold and silver tanks have an event each, with the same two values: price and product id.
inline constexpr const char* PURCHASE_TANK_GOLD = "purchase_tank_gold";
inline constexpr const char* PURCHASE_TANK_SILVER = "purchase_tank_silver";
// This one, the two tutorial completions below and the daily bonus carry the player id alone.
inline constexpr const char* BATTLE_TUTOR_START = "battle_tutor_start";
inline constexpr const char* BATTLE_TUTOR_COMPLETE = "battle_tutor_complete";
inline constexpr const char* HANGAR_TUTOR_COMPLETE = "hangar_tutor_complete";
// Sent with the player id and a number of battles.
inline constexpr const char* BATTLE_COMPLETE = "battle_complete";
inline constexpr const char* GET_DAILY_BONUS = "get_daily_bonus";

// Known to the service, not sent by the game
inline constexpr const char* ADD_PAYMENT_INFO = "af_add_payment_info";
inline constexpr const char* ADD_TO_CART = "af_add_to_cart";
inline constexpr const char* ADD_TO_WISHLIST = "af_add_to_wishlist";
inline constexpr const char* COMPLETE_REGISTRATION = "af_complete_registration";
inline constexpr const char* TUTORIAL_COMPLETION = "af_tutorial_completion";
inline constexpr const char* INITIATED_CHECKOUT = "af_initiated_checkout";
inline constexpr const char* RATE = "af_rate";
inline constexpr const char* SEARCH = "af_search";
inline constexpr const char* SPENT_CREDITS = "af_spent_credits";
inline constexpr const char* ACHIEVEMENT_UNLOCKED = "af_achievement_unlocked";
inline constexpr const char* CONTENT_VIEW = "af_content_view";
inline constexpr const char* LIST_VIEW = "af_list_view";
inline constexpr const char* TRAVEL_BOOKING = "af_travel_booking";
inline constexpr const char* SHARE = "af_share";
inline constexpr const char* INVITE = "af_invite";
inline constexpr const char* LOGIN = "af_login";
inline constexpr const char* RE_ENGAGE = "af_re_engage";
inline constexpr const char* UPDATE = "af_update";
inline constexpr const char* OPENED_FROM_PUSH_NOTIFICATION = "af_opened_from_push_notification";
inline constexpr const char* LOCATION_CHANGED = "af_location_changed";
inline constexpr const char* LOCATION_COORDINATES = "af_location_coordinates";
inline constexpr const char* ORDER_ID = "af_order_id";
}

namespace KV::AFInAppEventParameterName
{
// Used for PURCHASE and PURCHASE_VIP only, so that failed or unvalidated purchases aren't counted
// as income.
inline constexpr const char* REVENUE = "af_revenue";
// The amount for tank purchases and for purchases that failed or weren't validated.
inline constexpr const char* PRICE = "af_price";
// Numbers are sent as text, so level 7 is "7".
inline constexpr const char* LEVEL = "af_level";
// Set for VIP purchases only; elsewhere the event name tells what was bought.
inline constexpr const char* CONTENT_TYPE = "af_content_type";
// The product id or code, present in each of the purchase events.
inline constexpr const char* CONTENT_ID = "af_content_id";
// The ISO code handed in by the caller, passed on unchanged.
inline constexpr const char* CURRENCY = "af_currency";
// Holds the battle count of BATTLE_COMPLETE.
inline constexpr const char* QUANTITY = "af_quantity";
// Goes with PURCHASE_FAILED only.
inline constexpr const char* REASON = "reason";

// Known to the service, not sent by the game
inline constexpr const char* SUCCESS = "af_success";
inline constexpr const char* CONTENT_LIST = "af_content_list";
inline constexpr const char* REGISTRATION_METHOD = "af_registration_method";
inline constexpr const char* PAYMENT_INFO_AVAILABLE = "af_payment_info_available";
inline constexpr const char* RATING_VALUE = "af_rating_value";
inline constexpr const char* MAX_RATING_VALUE = "af_max_rating_value";
inline constexpr const char* SEARCH_STRING = "af_search_string";
inline constexpr const char* DESCRIPTION = "af_description";
inline constexpr const char* SCORE = "af_score";
inline constexpr const char* DESTINATION_A = "af_destination_a";
inline constexpr const char* DESTINATION_B = "af_destination_b";
inline constexpr const char* CLASS = "af_class";
inline constexpr const char* DATE_A = "af_date_a";
inline constexpr const char* DATE_B = "af_date_b";
inline constexpr const char* EVENT_START = "af_event_start";
inline constexpr const char* EVENT_END = "af_event_end";
inline constexpr const char* LAT = "af_lat";
inline constexpr const char* LONG = "af_long";
inline constexpr const char* CUSTOMER_USER_ID = "af_customer_user_id";
inline constexpr const char* VALIDATED = "af_validated";
inline constexpr const char* RECEIPT_ID = "af_receipt_id";
inline constexpr const char* PARAM_1 = "af_param_1";
inline constexpr const char* PARAM_2 = "af_param_2";
inline constexpr const char* PARAM_3 = "af_param_3";
inline constexpr const char* PARAM_4 = "af_param_4";
inline constexpr const char* PARAM_5 = "af_param_5";
inline constexpr const char* PARAM_6 = "af_param_6";
inline constexpr const char* PARAM_7 = "af_param_7";
inline constexpr const char* PARAM_8 = "af_param_8";
inline constexpr const char* PARAM_9 = "af_param_9";
inline constexpr const char* PARAM_10 = "af_param_10";
}
