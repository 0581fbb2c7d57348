/*
 * Checks that a text is a web address with a host, and escapes values for use in one, with the
 * help of curl.
 */
#include "runtime/device/Url.h"

#include <curl/curl.h>

#include <algorithm>
#include <memory>

namespace Quarrow::Runtime {

bool IsWebUrl(std::string_view url) {
    const auto hostFollows = [url](std::string_view scheme) {
        return url.size() > scheme.size() && curl_strnequal(url.data(), scheme.data(), scheme.size())
               && std::string_view("/\\?# ").find(url[scheme.size()]) == std::string_view::npos;
    };
    return (hostFollows("http://") || hostFollows("https://"))
           && std::ranges::none_of(url, [](unsigned char c) { return c < ' ' || c == 0x7F; });
}

std::string EscapeUrl(std::string_view value) {
    // To curl, a length of 0 means that it must look for a terminating zero, which a view needn't
    // have.
    if (value.empty())
        return {};
    const std::unique_ptr<char, void (*)(void*)> escaped(curl_easy_escape(nullptr, value.data(), int(value.size())),
                                                         curl_free);
    if (!escaped)
        throw std::bad_alloc();
    return escaped.get();
}

} // namespace Quarrow::Runtime
