// One of the reactions that fly through a tournament's lobby. It can be clicked.
#pragma once

#include "app/Names.h"
#include "protocol/config.h"
#include "runtime/canvas/Image.h"
#include "runtime/controls/Handlers.h"

namespace Quarrow::Vexa {

class EmoticonWidget : public Component, public IPointerClickHandler {
public:
    using ClickWidgetDelegate = Event<EmoticonWidget&>::Callback;

    Event<EmoticonWidget&> OnClickWidget;

    static void Fields(FieldList& f);

    void ShowEmoticon(const Config::Emoticon& shown, bool showMapPin);
    const Config::Emoticon& Emoticon() const { return emoticon; }

    void OnPointerClick(PointerEvent&) override { OnClickWidget(*this); }

private:
    Config::Emoticon emoticon;
    Ref<Image> emoticonImage;
};

} // namespace Quarrow::Vexa
