// Describes the app and the device, as texts for the server, for analytics and for support.
#pragma once

#include "app/core/Singleton.h"

#include <string>
#include <string_view>

namespace Quarrow::Vexa {

class AppInfo : public Singleton<AppInfo> {
public:
    static std::string Version();
    static std::string BuildNumber();
    static std::string BundleId();
    /// The advertising id, or the one of the three texts that says why there is none.
    static std::string IdentifierForAdvertising(std::string optOutIdentifier, std::string notAvailableIdentifier,
                                                std::string notInitializedIdentifier);

    /// Fills in the placeholders {version}, {build}, {config}, {gamerid}, {datsha1}, {specname}, {serverurl} and
    /// {screensize}, each of which may have a width and a format. {datsha1} is the device code, which must not be
    /// logged.
    static std::string GetAppInfoString(std::string text);
    /// Writes the versions to the log.
    static void Log();

    const std::string& Platform() const { return platform; }
    const std::string& Locale() const { return locale; }
    const std::string& PlatformVersion() const { return platformVersion; }
    const std::string& Make() const { return make; }
    /// The device's model, with a backslash before each double quote.
    const std::string& Model() const { return model; }
    /// Always empty, because devices have no title.
    std::string Title() const { return {}; }
    std::string DeviceType() const { return make + "-" + model; }

private:
    void OnCreate() override;

    std::string platform, locale, platformVersion, make, model;
};

} // namespace Quarrow::Vexa
