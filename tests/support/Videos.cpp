#include "tests/support/Videos.h"

#include "runtime/device/Files.h"
#include "runtime/device/Url.h"

namespace Quarrow::Testing {

std::string NumbersVideo(std::string_view format) {
    return Runtime::ReadFile(SOURCE_FOLDER "/tests/support/videos/numbers." + std::string(format)).value();
}

void OpenWebVideosAsStills() {
    auto& open = Runtime::VideoDecoder::Current().open;
    open = [before = open](const std::string& url) {
        return Runtime::IsWebUrl(url) ? std::make_unique<StillVideo>() : before(url);
    };
}

} // namespace Quarrow::Testing
