// The price of a product in a device's store.
#pragma once

#include "protocol/NumberIn.h"

#include <cstdint>
#include <string>

namespace Quarrow::Vexa {

class VendorProductPrice {
public:
    std::string priceDisplay, currencyCode;
    std::string priceMicros; // in millionths of the currency's unit

    void Setup(std::string code, std::string micros, std::string display) {
        currencyCode = std::move(code);
        priceMicros = std::move(micros);
        priceDisplay = std::move(display);
    }
    std::int64_t GetPriceMicros() const { return GetPriceMicrosAsLong(priceMicros); }
    float GetPrice() const { return GetPriceAsFloatFromPriceMicros(priceMicros); }

    // Anything but a whole decimal number counts as 0.
    static std::int64_t GetPriceMicrosAsLong(std::string_view text) {
        return VEXA::NumberIn<std::int64_t>(text).value_or(0);
    }
    static float GetPriceAsFloatFromPriceMicros(std::string_view text) {
        return float(GetPriceMicrosAsLong(text)) * 0.000001f;
    }
};

} // namespace Quarrow::Vexa
