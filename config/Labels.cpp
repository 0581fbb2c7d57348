/*
 * Finds labels by key and picks their localized text: GetLabel leaves known keys to TryGetLabel,
 * and for others raises OnMissingLabel before it returns the key.
 */
#include "config/Labels.h"

#include "config/LocalizedText.h"

namespace VEXA::Config {

Text GetLabel(const Data& data, std::string_view key) {
    if (data.labels.contains(key))
        return TryGetLabel(data, key);
    OnMissingLabel("Key [" + std::string(key) + "] not found in Data.Labels.");
    return std::string(key);
}

Text TryGetLabel(const Data& data, std::string_view key) {
    const LocalizedLabel* label = data.labels.Find(key);
    return label ? LocalizedValue(label->labelText) : absent;
}

} // namespace VEXA::Config
