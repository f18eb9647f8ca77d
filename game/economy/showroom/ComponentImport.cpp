/*
 * Copies entries of a stored list into components already on a scene. ImportEntries first indexes
 * the components by the id in their object names, then looks up each entry's "id" and lets the
 * caller's function load it. A component without an entry keeps its values, and an entry without a
 * component is logged and skipped.
 */
#include "game/economy/showroom/ComponentImport.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/core/json/JsonPrefs.h"
#include "game/economy/kits/BodykitInEditor.h"
#include "game/interfaces/data/VehicleInfo.h"
#include "game/interfaces/economy/HangarVehicle.h"

using namespace engine;

namespace KV
{
namespace
{
template<class Part> OrderedMap<int, Ref<Part>> IndexByIdInName(const std::vector<Ref<Part>>& parts)
{
    OrderedMap<int, Ref<Part>> index;
    for (const Ref<Part>& part : parts)
    {
        const std::string& name = part->Here().Name;
        const size_t separator = name.find('_');
        if (separator == std::string::npos)
        {
            Log::Warning(Format("No id specified in game object name ({0})", name));
            // Set replaces where Add refuses, so several objects without a separator do not throw:
            // the last one takes id 0, which is also the id of an entry that has none.
            index.Set(0, part);
            continue;
        }
        // "7_kit" gives 7 from the front. In "kit_7" the front is no number, so the text after the
        // first "_" is tried.
        std::optional<int> id = Convert<int>(Json(name.substr(0, separator)));
        if (!id)
            id = Convert<int>(Json(name.substr(separator + 1)));
        // With no number on either side the object stays out of the index and gets no data.
        if (id && !index.Add(*id, part))
            throw std::invalid_argument(Format("two objects have the id {0} in their names", *id));
    }
    return index;
}

template<class Part, class Load>
void ImportEntries(const std::vector<Ref<Part>>& parts, const std::vector<Json>& entries, const char* kind, Load load)
{
    // Indexing comes first, so a duplicate id throws before any component has changed. A bad entry
    // further on throws after the entries ahead of it have been loaded.
    const OrderedMap<int, Ref<Part>> index = IndexByIdInName(parts);
    for (const Json& entry : entries)
    {
        if (!entry.IsObject())
            throw std::invalid_argument("an imported entry is no object: " + entry.Write());
        const int id = ExtractOrDefault(entry, "id", 0);
        if (const Ref<Part> part = index.Get(id))
            load(*part, entry);
        else
            Log::Warning(Format("No gameobject on the scene for loading {0} (id={1})", kind, id));
    }
}
}

void ImportComponentsVehicleInfo(
    const std::vector<Ref<HangarVehicle>>& vehicles, const Json& data, const std::string& key)
{
    ImportEntries(vehicles, JsonPrefs(data).ValueObjectList(key), "VehicleInfo",
        [](HangarVehicle& vehicle, const Json& entry) { vehicle.Info()->LoadFromDictionary(entry); });
}

void ImportComponentsBodykitInEditor(
    const std::vector<Ref<BodykitInEditor>>& bodykits, const Json& data, const std::string& key)
{
    Log::Info("ImportComponentsBodykitInEditor");
    const JsonPrefs document(data);
    // Anything but a list at the key is logged along with the document, and the body kits stay as
    // they are.
    if (!document.Value(key).IsList())
    {
        Log::Error("GameData.vehiclesDataStorage is corrupted in key '" + key + "'!!!");
        Log::Info("GameData.vehiclesDataStorage[" + key + "] -> []");
        return Log::Info("GameData.vehiclesDataStorage -> " + Json(document.ToString()).Write());
    }
    ImportEntries(bodykits, document.ValueObjectList(key), "BodyKit",
        [](BodykitInEditor& bodykit, const Json& entry) { bodykit.LoadFromDictionary(entry); });
}
}
