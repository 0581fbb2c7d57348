/*
 * Downloads JSON and hands it to `read`, then calls `finish` last, whether or not that worked.
 */
#include "app/device/GetJson.h"

#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/log/L.h"
#include "runtime/device/WebRequest.h"

namespace Quarrow::Vexa {

Routine ReadJson(std::string url, std::function<void(const nlohmann::json&)> read, Action finish) {
    constexpr std::size_t mostBytes = 512 << 10; // it is parsed within one frame
    const WebRequest request = WebRequest::Send({url, {{"Accept", "application/json"}}, {}, mostBytes});
    L::Class("#WebRequest getting url: " + url);
    co_await request;
    if (!request.Error().empty()) {
        L::Error(Format("#WebRequest A communication error was captured!: {0} {1} {2}", request.Error(),
                        request.IsNetworkError(), request.IsHttpError()));
        // `read` is skipped when the request failed. `finish` is called unchecked here and below,
        // so it must not be empty.
        finish();
        co_return;
    }
    // This covers `read` as well as the parsing: a standard exception from either is reported, and
    // `finish` still runs.
    try {
        read(nlohmann::json::parse(request.Body()));
    } catch (const std::exception& exception) {
        App().ErrorManager()->Error(exception.what());
    }
    finish();
}

} // namespace Quarrow::Vexa
