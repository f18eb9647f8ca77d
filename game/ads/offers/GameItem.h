#pragma once

#include "game/interfaces/ads/IUIOurGame.h"
#include "game/interfaces/data/link/Status.h"

namespace engine
{
class FieldList;
class Sprite;
}

namespace KV
{
class CurrencyValue;

/// Another game of the maker, from a window's template or from the server's offers.
class GameItem final : public engine::Object, public virtual IUIOurGame
{
public:
    std::string name;
    std::string sprite;
    std::string urlPM, urlAS, urlMS, urlSteam;   // its pages at the stores
    int id = 0;
    std::string innerID;
    std::string imageURI;
    std::string bundleID;
    engine::Ref<CurrencyValue> reward;
    KV::Status status = KV::Status::Unlocked;

    int ID() const override { return id; }
    std::string Name() const override { return name; }
    engine::Ref<engine::Sprite> Sprite() const override;
    KV::Status Status() const override { return status; }
    std::string BundleID() const override { return bundleID; }
    engine::Ref<CurrencyValue> Reward() const override { return reward; }

    /// Returns its page at the store of this platform.
    const std::string& LinkOn(const std::string& platform) const;
    void Select() {}

    void Fields(engine::FieldList& fields);
};
}
