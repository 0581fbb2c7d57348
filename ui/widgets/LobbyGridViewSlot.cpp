/*
 * Switches a seat between its looks by hiding them all and then turning one on, so that two looks
 * never show together. The name is kept both in the label and as a string for PlayerName.
 */
#include "ui/widgets/LobbyGridViewSlot.h"

namespace Quarrow::Vexa {

const Registered<LobbyGridViewSlot> registeredLobbyGridViewSlot;

void LobbyGridViewSlot::Fields(FieldList& f) {
    f("player", &LobbyGridViewSlot::player)("enemy", &LobbyGridViewSlot::enemy)("empty", &LobbyGridViewSlot::empty);
    f("nameLabel", &LobbyGridViewSlot::nameLabel);
}

void LobbyGridViewSlot::SetName(const std::string& name) {
    playerName = name;
    nameLabel->SetContent(name);
}

void LobbyGridViewSlot::Hide() {
    for (const Ref<SceneObject>& look : {player, enemy, empty, Ref(nameLabel->Object())})
        look->SetActive(false);
    SetName("");
}

void LobbyGridViewSlot::Show(const Ref<SceneObject>& look, const std::string& name) {
    // Hide also empties the name, so the new one has to be set after it.
    Hide();
    look->SetActive(true);
    nameLabel->Object().SetActive(!name.empty());
    SetName(name);
}

} // namespace Quarrow::Vexa
