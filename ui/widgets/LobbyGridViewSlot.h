// A seat of a lobby in one of three looks, with the name of whoever sits there.
#pragma once

#include "app/Names.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class LobbyGridViewSlot : public Component {
public:
    static void Fields(FieldList& f);

    const std::string& PlayerName() const { return playerName; }
    void SetName(const std::string& name);

    void Hide();
    void SetAsPlayer(const std::string& name) { Show(player, name); }
    void SetAsEnemy(const std::string& name) { Show(enemy, name); }
    void SetAsEmpty() { Show(empty, ""); }

private:
    void Show(const Ref<SceneObject>& look, const std::string& name);

    Ref<SceneObject> player, enemy, empty;
    Ref<Text> nameLabel;
    std::string playerName;
};

} // namespace Quarrow::Vexa
