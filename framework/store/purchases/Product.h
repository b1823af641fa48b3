/*
 * Holds one configured store product: the ids and type it is set up with, and the price, currency
 * and raw JSON that stay empty until a platform layer fills them. The fields are protected, so
 * outside code changes them through Update or a derived class. Purchase keeps a shared reference
 * to such a product and merges newer knowledge into it.
 */
#pragma once

#include "engine/reflect/Describe.h"
#include "framework/store/purchases/IPurchase.h"

namespace Nembrio::InAppPurchases {

// A configured product, with what the platform has told of it.
class Product : public engine::Described, public IProduct {
    DESCRIBED(Product)

public:
    Product() = default;
    // The type falls back to Consumable here but to None in a default-constructed product, so a
    // subscription needs its type passed in or set later.
    Product(std::string id, std::string storeId, ProductType type = ProductType::Consumable)
        : id(std::move(id)), storeId(std::move(storeId)), type(type) {}

    const std::string& Id() const override { return id; }
    const std::string& StoreId() const override { return storeId; }
    bool Initialized() const override { return initialized; }
    const std::string& Price() const override { return price; }
    const std::string& TrimmedPrice() const override { return trimmedPrice; }
    double PriceAmount() const override { return priceAmount; }
    const std::string& CurrencyCode() const override { return currencyCode; }
    ProductType Type() const override { return type; }
    const std::string& OriginalJson() const override { return originalJson; }

    // Replaces the type alone; prices and the initialized flag stay.
    void Update(ProductType newType) { type = newType; }
    void Update(const IProduct& other); // takes what the other one knows
    std::string Dump() const;

protected:
    // From the platform's word for it.
    virtual ProductType ResolveProductType(std::string_view) const { return ProductType::None; }
    void TrimPrice();

    std::string id;
    std::string storeId;
    bool initialized = false;
    std::string price;
    std::string trimmedPrice;
    double priceAmount = 0;
    std::string currencyCode;
    ProductType type = ProductType::None;
    std::string originalJson;
};

} // namespace Nembrio::InAppPurchases
