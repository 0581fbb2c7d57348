// The sprites that the configuration names, such as the emoticons.
#pragma once

#include "app/core/BaseManager.h"

#include <map>

namespace Quarrow::Runtime {
class Sprite;
}

namespace Quarrow::Vexa {

class SpriteDatabaseManager : public BaseManager<> {
public:
    static void Fields(FieldList& f);

    void Initialize(const ManagerData& settings) override;

    /// Finds the sprite in the template's list, or else in the game's resources. Null when there is none.
    std::shared_ptr<Sprite> GetSprite(const std::string& spritePath) const;

private:
    std::vector<std::shared_ptr<Sprite>> spriteList;
    std::map<std::string, std::shared_ptr<Sprite>> sprites;
};

} // namespace Quarrow::Vexa
