/*
 * Serves the UI with sprites by name, price displays, data requests, sounds and the cursor. One
 * component is the shared instance: StepStart makes it so and fills its dictionary from sprite
 * sets, two of which stay, while a third, dynamic one is swapped when a hangar or battle map is
 * loaded. The static methods read that dictionary through the instance, so lookups before
 * StepStart find nothing. Requests and cursor changes also need the instance and are dropped
 * without it.
 */
#include "game/interfaces/ui/NIMBOTools.h"

#include "engine/base/Calendar.h"
#include "engine/base/objects/Creatable.h"
#include "engine/input/Pointer.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/Message.h"
#include "game/core/text/TextTools.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/parts/VNResourceSprites.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(NIMBOTools)

namespace
{
using Source = KELDebug::Source;

using Sprites = std::vector<Ref<Sprite>>;
using SpritesByName = OrderedMap<std::string, Ref<Sprite>>;

void AddSprites(SpritesByName& dictionary, const Sprites& sprites)
{
    // The placeholder may recur, so only other repeated names are reported as duplicates.
    constexpr std::string_view placeholder = "MockForOldSpriteDependencies";   // may be in several sets
    for (int i = 0; i < int(sprites.size()); ++i)
        if (!sprites[i])
            KELDebug::Error(Source::Core, "SPRITE MISSING AT {0}", i);
        else if (!dictionary.Add(sprites[i]->AssetName, sprites[i]) && sprites[i]->AssetName != placeholder)
            KELDebug::Error(Source::Core, "SPRITE DUPLICATE {0} Number In Array {1}", sprites[i]->AssetName, i);
}

/// Returns how many were removed. A sprite of the same name from another set stays.
int RemoveSprites(SpritesByName& dictionary, const Sprites& sprites, const std::string& newPath)
{
    int removed = 0;
    for (int i = 0; i < int(sprites.size()); ++i)
        if (!sprites[i])
            KELDebug::Error(
                Source::Core, "{0} {1} {2}", newPath, i, i > 0 && sprites[i - 1] ? sprites[i - 1]->AssetName : "");
        else if (dictionary.Get(sprites[i]->AssetName) == sprites[i])
            removed += dictionary.Remove(sprites[i]->AssetName);
    return removed;
}
}

void NIMBOTools::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("spritesCommonPath", m_spritesCommonPath)("spritesPreviewsPath", m_spritesPreviewsPath)(
        "spritesBattlePath", m_spritesBattlePath)("spritesHangarPath", m_spritesHangarPath);
}

void NIMBOTools::StepStart()
{
    // The instance is set and the dictionary filled before the component is made the agent and
    // subscribes, so events find it ready.
    m_instance = this;
    FillSpritesDict(m_spritesCommonPath, false);
    FillSpritesDict(m_spritesPreviewsPath, false);
    // The hangar set is the first dynamic one. It comes last, and later maps replace it while the
    // two sets above remain.
    FillSpritesDict(m_spritesHangarPath, true);
    KELGUI::SetAgent(*this);
    KELManager::AddSubscriber(*this);
}

// Pairs with the subscription in StepStart, so that no events go to a destroyed component.
void NIMBOTools::StepDestroy() { KELManager::RemoveSubscriber(*this); }

// Sprites

void NIMBOTools::FillSpritesDict(const std::string& path, bool dynamic)
{
    // Only the last dynamic path is remembered. Going from battle to battle therefore keeps the
    // set loaded, while going back to the hangar swaps it.
    if (path.empty() || path == m_lastResourcesPath)
        return KELDebug::Log(
            Source::Core, "<color=magenta> Loading sprites canceled, the same path: {0}</color>", path);
    Ref<Template> made = Resources::Load<Template>("Entities/UI/" + path);
    if (!made)
        return KELDebug::Error(Source::Core, "there are no sprites at {0}", path);
    Template::Made set = made->Make();
    const Sprites sprites = set.root->Get<VNResourceSprites>()->ResourcesSprites;
    KELDebug::Log(
        Source::Core, "<color=magenta> Loading sprites from Entities/UI/{0}: {1}</color>", path, int(sprites.size()));

    if (dynamic)
    {
        // The path is stored only after a successful load, so a set that could not be loaded is
        // tried again at the next request.
        m_lastResourcesPath = path;
        // The exchange stores the new list and hands the previous one to the removal. This must
        // come before AddSprites: a name in both sets would otherwise still be taken when the new
        // sprite is added.
        const int removed = RemoveSprites(m_resourcesDict, std::exchange(m_dynamicResourcesSprites, sprites), path);
        KELDebug::Log(
            Source::Core, "Changing dynamic list: {0} removed, {1} will be added", removed, int(sprites.size()));
    }
    AddSprites(m_resourcesDict, sprites);
    KELDebug::Log(Source::Core, "TOTAL DYNAMIC SPRITES: {0}", int(m_resourcesDict.Count()));
}

Ref<Sprite> NIMBOTools::FindSprite(const std::string& name)
{
    // Null means either that the name is unknown or that there is no instance yet.
    return *m_instance ? (*m_instance)->m_resourcesDict.Get(name) : nullptr;
}

Ref<Sprite> NIMBOTools::TryGetSprite(const std::string& name)
{
    Ref<Sprite> found = FindSprite(name);
    if (!found)
        KELDebug::Warning(Source::Temp, "Missing sprite {0}", name);
    return found;
}

bool NIMBOTools::TryGetSprite(const std::string& name, Ref<Sprite>& sprite, bool showMissing)
{
    sprite = TryGetSprite(name);
    if (sprite)
        return true;
    if (*m_instance)
        sprite = (*m_instance)->m_resourcesDict.Get(showMissing ? "Missing" : "Empty");
    return false;
}

Ref<Sprite> NIMBOTools::LoadSprite(const std::string& name, bool showMissing)
{
    Ref<Sprite> sprite;
    TryGetSprite(name, sprite, showMissing);
    return sprite;
}

Ref<Sprite> NIMBOTools::LoadSprite(const std::string& subfolder, const std::string& name, bool& success)
{
    Ref<Sprite> sprite = LoadSprite(name);
    success = bool(sprite);
    return sprite;
}

// The subfolder plays no part in the search, as the dictionary is keyed by the name alone.
Ref<Sprite> NIMBOTools::LoadSprite(const std::string& subfolder, const std::string& name) { return LoadSprite(name); }

// Needed for literals: without this overload a text literal as second argument would turn into the
// bool showMissing, since C++ prefers that conversion to building a std::string.
Ref<Sprite> NIMBOTools::LoadSprite(const std::string& subfolder, const char* name) { return LoadSprite(name); }

Ref<Sprite> NIMBOTools::LoadResourceSprite(const std::string& name)
{
    Ref<Sprite> found = Resources::Load<Sprite>("UI/Textures/" + name);
    if (!found)
        KELDebug::Warning(Source::Temp, "Missing sprite {0}", name);
    return found;
}

Ref<Sprite> NIMBOTools::EmptySprite() { return LoadSprite("Empty"); }

// Prices

Ref<Sprite> NIMBOTools::GetPriceIcon(CurrencyType currency) { return LoadSprite("Icon_" + NameOf(currency)); }

std::string NIMBOTools::GetPriceValue(const CurrencyValue& price)
{
    std::string amount = KELTools::CurrencyFormat(price.Amount());
    std::string currency = price.StringCurrency();
    // The currency is written out only when it has no icon to show it; the lookup then also logs a
    // warning.
    return TryGetSprite("Icon_" + currency) ? amount : amount + " " + currency;
}

void NIMBOTools::ShowPriceInfo(KELWidget& icon, KELWidget& value, const CurrencyValue& price, const std::string& prefix)
{
    const bool isFree = price.Amount().IsZero();
    // A free price gets an empty icon, so the text moves to position 0.
    if (isFree)
        value.SetPosX(0);
    icon.Set(isFree ? EmptySprite() : GetPriceIcon(price.Type()));
    // The value is given as a PriceTag and not as plain text, so that code such as DeliberatePress
    // can find the prices on a view. The prefix stands before the placeholder for the amount.
    value.Set(New<PriceTag>(price, prefix + "{0}"));
}

void NIMBOTools::ShowPriceInfo(KELWidget& icon, KELWidget& value, Ref<Sprite> sprite, const std::string& text)
{
    icon.Set(sprite);
    value.Set(text);
}

// Requests, sounds and dates

void NIMBOTools::DataRequest(const ValueList& parameters)
{
    if (!*m_instance)
        return;
    // The arguments of Log are built before it can reject the line, so asking first spares writing
    // out all parameters when nobody listens.
    if (KELDebug::IsHeard(Source::Temp))
        KELDebug::Log(Source::Temp, "<color=magenta>DataRequest </color> {0}", ToFullString(parameters));
    (*m_instance)->m_ui->Event(Message::DataRequest, parameters);
}

void NIMBOTools::PlaySound(int sound)
{
    // -1 stands for no sound.
    if (sound != -1)
        KELGUI::Event(KELEvent::SoundRequestUI, {sound});
}

// Counts seconds from the start of 1970 in UTC, so the date does not depend on the player's time
// zone: 86400 gives 02/01/70.
std::string NIMBOTools::UnixToDate(int seconds) { return DateText(Utc({seconds}), "dd/MM/yy"); }

std::vector<Ref<VNController>> NIMBOTools::GetTutorialController(int id) { return KELGUI::GetTutorialController(id); }

// Cursor

void NIMBOTools::EnableCursor(bool enable)
{
    // Mobile devices are left out altogether: neither the lock nor the event is touched there.
    if (!*m_instance || (*m_instance)->m_input->IsMobile())
        return;
    const bool isGamepad = NIMBOManager::IsGamepad();
    // A gamepad overrules the request, so asking for the cursor while one is in use hides it.
    const bool wanted = enable && !isGamepad;
    // Nothing to change means no event either, so repeated calls do not flood the listeners.
    if (wanted == Cursor::IsVisible())
        return;
    KELDebug::Log(Source::Temp, "EnableCursor {0}", wanted);
    (*m_instance)->m_input->LockCursor(isGamepad || !enable);
    // Sent after the lock has been changed, and with the state read back from the cursor, not with
    // the one asked for.
    KELGUI::Event(KELEvent::CursorEnabled, {Cursor::IsVisible(), Cursor::IsLocked()});
}

// Announces the map selection, to local listeners only, when the matchmaker page comes up, and
// passes a loaded level on to swap the sprites.
void NIMBOTools::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::Page && param.Get<VNPage>() == VNPage::MatchMaker)
        Dispatcher::Send(EventId::MapSelectionAppeared, EventInfo_B(true), EventTargetType::Local);
    else if (event == KELEvent::LevelLoaded)
        MapLoaded(*param.Get<IMapEntity>());
}

// A map that is neither hangar nor battle keeps the dynamic set it finds.
void NIMBOTools::MapLoaded(const IMapEntity& map)
{
    if (map.MapType() == MapType::Hangar)
        FillSpritesDict(m_spritesHangarPath, true);
    else if (map.IsBattle())
        FillSpritesDict(m_spritesBattlePath, true);
}
}
