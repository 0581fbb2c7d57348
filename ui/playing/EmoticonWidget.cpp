/*
 * Shows an emoticon's sprite, looked up by its path, and keeps a copy of the emoticon so that
 * click listeners can read which one it was.
 */
#include "ui/playing/EmoticonWidget.h"

#include "app/core/AppManager.h"
#include "app/media/SpriteDatabaseManager.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<EmoticonWidget> registeredEmoticonWidget;

void EmoticonWidget::Fields(FieldList& f) {
    f("emoticonImage", &EmoticonWidget::emoticonImage);
}

void EmoticonWidget::ShowEmoticon(const Config::Emoticon& shown, bool /*showMapPin*/) {
    emoticon = shown;
    emoticonImage->SetSprite(App().SpriteDatabaseManager()->GetSprite(emoticon.path));
}

} // namespace Quarrow::Vexa
