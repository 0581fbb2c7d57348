/*
 * Turns an emoticon's id into a widget that rises to the upper edge of this object's rect. The two
 * public methods choose the template, the starting point and the pace, and both end in
 * SpawnWidget, which looks up the emoticon, takes a widget from the pool and starts its flight.
 * RemoveWidget is the callback that returns it on landing.
 */
#include "ui/widgets/flying/UIEmoticonWidgetSpawner.h"

#include "backend/ConfigManager.h"

namespace Quarrow::Vexa {

namespace {

const Registered<UIEmoticonWidgetSpawner> registeredUIEmoticonWidgetSpawner;

// Indices into the result of WorldCorners.
enum Corner { LowerLeft, UpperLeft, UpperRight };

float TimeOnScreen() {
    const Config::ZentLobbySettings& settings = ConfigManager::Active().zentLobbySettings.value();
    return Random::Range(float(settings.emoticonMinTimeOnScreen), float(settings.emoticonMaxTimeOnScreen));
}

} // namespace

void UIEmoticonWidgetSpawner::Fields(FieldList& f) {
    using Self = UIEmoticonWidgetSpawner;
    f("emoticonTemplate", &Self::emoticonTemplate)("reactionTemplate", &Self::reactionTemplate);
    f("reactionOriginTransform", &Self::reactionOriginTransform);
}

void UIEmoticonWidgetSpawner::SpawnEmoticon(const std::string& emoticonId) {
    const auto corners = Object().WorldCorners();
    const float x = Random::Range(corners[UpperLeft].x, corners[UpperRight].x);
    SpawnWidget(emoticonTemplate, emoticonId, {x, corners[LowerLeft].y, 0}, {x, corners[UpperLeft].y, 0},
                TimeOnScreen());
}

void UIEmoticonWidgetSpawner::SpawnReaction(const std::string& emoticonId) {
    // A reaction flies for 0.7 of the time that is drawn: 10 seconds become 7.
    constexpr float ownPace = 0.7f;
    const Vector3 from = reactionOriginTransform->Position();
    SpawnWidget(reactionTemplate, emoticonId, from, {from.x, Object().WorldCorners()[UpperLeft].y, from.z},
                ownPace * TimeOnScreen());
}

void UIEmoticonWidgetSpawner::SpawnWidget(const Ref<FlyngEmoticonWidget>& original, const std::string& emoticonId,
                                          Vector3 from, Vector3 to, float animationTime) {
    const auto& emoticons = ConfigManager::Active().emoticons;
    const auto emoticon = emoticons.find(emoticonId);
    // Checked before Take, so that an unknown id neither takes a widget from the pool nor leaves
    // one in the list of active ones.
    if (emoticon == emoticons.end())
        return;
    const Ref<FlyngEmoticonWidget> widget = Take(original);
    widget->ShowEmoticon(emoticon->second, /*showMapPin*/ false);
    // PlayAnimation measures the flight in the parent's space, so the parent must be set first.
    widget->Object().SetParent(Object());
    widget->PlayAnimation(from, to, animationTime, std::bind_front(&UIEmoticonWidgetSpawner::RemoveWidget, this));
}

} // namespace Quarrow::Vexa
