// Tells in which city the player is counted, while the game has only guessed it. A press leads to a better answer.
//
//     <LocationWidget wrongLocationObject="#Place" locationPlayingFromText="#Place/Title"
//                     locationWidgetButton="#Place" locationLoading="#Finding"/>
#pragma once

#include "app/util/FormattedTMPText.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class LocationWidget : public Component {
public:
    static void Fields(FieldList& f);

    /// The widget follows every change from here on, until UnsubscribeEvents.
    void SubscribeEvents();
    void UnsubscribeEvents() { hooks.reset(); }
    void UpdateDisplayedLocation();

private:
    struct Hooks : Trackable {};

    void OnCreate() override;
    void UpdateLocationPermissionState();
    bool IsHintNeeded() const;
    void ToggleLocationWidget(bool shown);
    void LocationWidgetClicked();

    Ref<SceneObject> wrongLocationObject, locationLoading;
    Ref<Text> locationPlayingFromText; // with {0} for the city
    Ref<Button> locationWidgetButton;
    bool neverShowWrongLocation = false;
    bool hideWrongLocationIfAuthorized = true, hideWrongLocationIfLocationIsGPS = true;

    std::optional<FormattedTMPText> playingFrom; // once it is needed, which may be before the widget is first shown
    std::unique_ptr<Hooks> hooks;                // set while the widget is subscribed
};

} // namespace Quarrow::Vexa
