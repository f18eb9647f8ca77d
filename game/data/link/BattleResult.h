#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/values/Price.h"

namespace KV
{
class IAdvertisingController;
class IAwards;
class JsonPrefs;
}

namespace Http
{
/// The game server's answer to a battle's end report.
class BattleResult final : public engine::Object
{
public:
    int place = 100;
    bool isProperBattleEnd = false;
    bool isEnoughPlayers = false;
    int silverBase = 0;
    int silverVIP = 0;
    int experienceBase = 0;
    int experienceVIP = 0;
    int shoots = 0;
    int hits = 0;
    int takenHits = 0;
    int givenDamage = 0;
    int takenDamage = 0;
    int frags = 0;
    int deaths = 0;
    float mileage = 0;
    bool isBattleAsVip = false;
    bool isDoubleExp = false;
    bool isNewbie = false;
    int maxKillsInARow = 0;

    // No answer fills these.
    KV::Price award{0, KV::PriceCurrency::Silver};
    KV::Price questAll{0, KV::PriceCurrency::Gold};
    bool isAllQuestsCompleted = false;

    int Accuracy() const { return shoots > 0 ? hits * 100 / shoots : 0; }   // %

    /// Reads the answer, and passes its awards and advertising data on to their services.
    void Load(const KV::JsonPrefs& answer, KV::IAwards& awards, KV::IAdvertisingController& advertising);
};
}
