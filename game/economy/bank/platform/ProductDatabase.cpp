/*
 * Keeps one list of products in memory, shared by the static methods. GetProducts fills it from
 * the file; AddProduct, RemoveProduct and Serialize work on whatever it holds and don't read the
 * file, so GetProducts has to come first when the file's entries matter.
 */
#include "game/economy/bank/platform/ProductDatabase.h"

#include "engine/base/App.h"
#include "engine/base/Files.h"
#include "game/core/json/JsonPrefs.h"

using namespace engine;

namespace KV
{
ProductDatabase::Products& ProductDatabase::GetProducts(bool forceLoad)
{
    // An empty list counts as not loaded, so a file without products is read again at each call. A
    // forced load drops products added since the last one.
    if (!forceLoad && !m_gameProducts->empty())
        return *m_gameProducts;
    m_gameProducts->clear();
    const std::optional<std::string> json = ReadFile(App::ContentFolder() / JSON_PRODUCTS_DATABASE_PATH);
    if (!json)
        throw std::runtime_error(std::string(JSON_PRODUCTS_DATABASE_PATH) + " is missing");
    Deserialize(*json);
    return *m_gameProducts;
}

void ProductDatabase::Deserialize(const std::string& json)
{
    const Json document = JsonPrefs::ParseData(json);
    for (const Json& entry : document["products"].Items())
        m_gameProducts->push_back(New<KorvaneProduct>(entry));
}

Json ProductDatabase::Serialize()
{
    Json products = Json::List();
    for (const Ref<KorvaneProduct>& product : *m_gameProducts)
        products.Add(product->Serialize());
    return Json::Object({{"products", products}});
}

Ref<KorvaneProduct> ProductDatabase::AddProduct() { return m_gameProducts->emplace_back(New<KorvaneProduct>()); }

void ProductDatabase::RemoveProduct(const Ref<KorvaneProduct>& product) { std::erase(*m_gameProducts, product); }
}
