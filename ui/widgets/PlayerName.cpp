/*
 * Cuts by characters rather than bytes, with the limit read at each call, so a changed
 * configuration applies to later calls.
 */
#include "ui/widgets/PlayerName.h"

#include "app/util/TextUtil.h"
#include "backend/ConfigManager.h"
#include "protocol/config.h"

namespace Quarrow::Vexa {

std::string VisibleName(std::string_view name) {
    return TextUtil::SubstrChar(name, 0, ConfigManager::Active().settings.value().playerNameMaxLength);
}

} // namespace Quarrow::Vexa
