#pragma once

#include "engine/base/Global.h"
#include "engine/base/text/Json.h"
#include "game/economy/bank/platform/KorvaneProduct.h"

namespace KV
{
struct KorvaneProduct;

/// The list of in-app products to register at the platform stores, for tools. The bank takes its own from the server.
class ProductDatabase
{
public:
    using Products = std::vector<engine::Ref<KorvaneProduct>>;
    static constexpr const char* JSON_PRODUCTS_DATABASE_PATH = "resources/products.json.txt";   // in the content folder

    /// Reads the file when the list is empty, or when forced. Throws when it is missing or malformed.
    static Products& GetProducts(bool forceLoad = false);
    /// Appends to the list.
    static void Deserialize(const std::string& json);
    static engine::Json Serialize();
    static engine::Ref<KorvaneProduct> AddProduct();
    static void RemoveProduct(const engine::Ref<KorvaneProduct>& product);

private:
    static inline engine::Global<Products> m_gameProducts;
};
}
