#pragma once

#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/ui/IKELEventHandler.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class CurrencyValue;
class IInput;
class IMapEntity;
class IUI;
class KELWidget;
class VNController;
enum class CurrencyType : int;

/// Static helpers for windows: sprites by name, prices, sounds, data requests and the cursor. One sprite set is
/// exchanged between hangar and battle.
class NIMBOTools final : public engine::Component, public virtual IKELEventHandler
{
public:
    /// Returns the named sprite. An unknown name logs a warning and gives the sprite "Missing", or "Empty".
    static engine::Ref<engine::Sprite> LoadSprite(const std::string& name, bool showMissing = true);
    /// The subfolder is ignored. `success` is also set when "Missing" stands in.
    static engine::Ref<engine::Sprite> LoadSprite(const std::string& subfolder, const std::string& name, bool& success);
    static engine::Ref<engine::Sprite> LoadSprite(const std::string& subfolder, const std::string& name);
    /// Without this overload a literal name would be converted to the bool `showMissing`.
    static engine::Ref<engine::Sprite> LoadSprite(const std::string& subfolder, const char* name);
    /// Returns none for an unknown name, without a warning: for texts that may or may not name a sprite.
    static engine::Ref<engine::Sprite> FindSprite(const std::string& name);
    /// Returns none for an unknown name, with a warning.
    static engine::Ref<engine::Sprite> TryGetSprite(const std::string& name);
    /// Returns whether the name is known. If not, `sprite` becomes "Empty", or "Missing".
    static bool TryGetSprite(const std::string& name, engine::Ref<engine::Sprite>& sprite, bool showMissing = false);
    /// Loads a sprite from the resources, bypassing the sprite sets.
    static engine::Ref<engine::Sprite> LoadResourceSprite(const std::string& name);
    static engine::Ref<engine::Sprite> EmptySprite();

    static engine::Ref<engine::Sprite> GetPriceIcon(CurrencyType currency);
    static std::string GetPriceValue(const CurrencyValue& price);
    /// A price of 0 is "free", without icon and prefix.
    static void ShowPriceInfo(
        KELWidget& icon, KELWidget& value, const CurrencyValue& price, const std::string& prefix = "");
    static void ShowPriceInfo(
        KELWidget& icon, KELWidget& value, engine::Ref<engine::Sprite> sprite, const std::string& text);

    /// Sends a DataRequest to the services.
    static void DataRequest(const engine::ValueList& parameters);
    static void PlaySound(int sound);   // -1: none
    static std::string UnixToDate(int seconds);   // "31/12/24"
    static void EnableCursor(bool enable);   // the cursor stays hidden in gamepad mode
    static std::vector<engine::Ref<VNController>> GetTutorialController(int id);

    std::string Description() const { return "NIMBOTools"; }
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    void FillSpritesDict(const std::string& path, bool dynamic);
    void MapLoaded(const IMapEntity& map);

    std::string m_spritesCommonPath;
    std::string m_spritesPreviewsPath;
    std::string m_spritesBattlePath;
    std::string m_spritesHangarPath;
    std::string m_lastResourcesPath;
    std::vector<engine::Ref<engine::Sprite>> m_dynamicResourcesSprites;
    engine::OrderedMap<std::string, engine::Ref<engine::Sprite>> m_resourcesDict;

    engine::Injected<IInput> m_input;
    engine::Injected<IUI> m_ui;

    static inline engine::Global<engine::Ref<NIMBOTools>> m_instance;
};
}
