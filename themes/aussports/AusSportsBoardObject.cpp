#include "themes/aussports/AusSportsBoardObject.h"

#include "runtime/motion/AnimationPlayer.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

const Registered<AusSportsBoardObject> registeredAusSportsBoardObject;

void AusSportsBoardObject::Fields(FieldList& f) {
    using Self = AusSportsBoardObject;
    RecipeBoardObject::Fields(f);
    f("levelUpEffect", &Self::levelUpEffect)("confetti", &Self::confetti);
    f("dravixGraphics", &Self::dravixGraphics)("playerDots", &Self::playerDots);
}

void AusSportsBoardObject::Initialize() {
    BoardReaction fourRows, levelUp;
    fourRows.on = {BoardEvent::FourRows};
    fourRows.play = {confetti};
    fourRows.clips = {dravixGraphics};
    fourRows.clips.insert(fourRows.clips.end(), playerDots.begin(), playerDots.end());
    AddReaction(std::move(fourRows));

    levelUp.on = {BoardEvent::LevelUp};
    levelUp.play = {levelUpEffect};
    AddReaction(std::move(levelUp));
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
