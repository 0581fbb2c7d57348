// The pages behind the links of the game: the rules, the terms, help and others. Each is a file of HTML.
#pragma once

#include "server/web/Http.h"

#include <filesystem>
#include <optional>

namespace Quarrow::Local {

class Pages {
public:
    /// Reads them from the folder "pages" of the content. Without that folder, there are none.
    explicit Pages(const std::filesystem::path& content);

    /// None if there is no such page. "/rules" and all paths below it lead to the file "rules.html". Where it says
    /// "{{player}}", it shows the value that the link has for "player".
    std::optional<Reply> At(const Request& request) const;

private:
    std::map<std::string, std::string, std::less<>> pages; // by the name of the file, without its ending
};

} // namespace Quarrow::Local
