// The developers' log. It is silent, and formats nothing, unless a developer sets `enabled`; its lines then go to the
// runtime's Log. No token, key or device identifier belongs in a message.
#pragma once

#include "app/Names.h"
#include "runtime/format/Format.h"

#include <atomic>
#include <source_location>

namespace Quarrow::Vexa {

class L {
public:
    enum class LogType { Log, Warning, Error };
    using Caller = std::source_location;

    /// A text of any type, which is valid only during the call. A null text is logged as "<null>".
    struct Message {
        Message(std::string_view text) : text(text) {}
        Message(const std::string& text) : text(text) {}
        Message(const char* text) : text(text ? text : "<null>") {}
        Message(const std::optional<std::string>& text) : Message(text ? text->c_str() : nullptr) {}
        std::string_view text;
    };
    /// A format string that records where in the code it was written.
    struct CallersFormat {
        CallersFormat(const char* text, Caller caller = Caller::current()) : text(text), caller(caller) {}
        std::string_view text;
        Caller caller;
    };

    static inline std::atomic<bool> enabled = false;
    /// Whether a developer has enabled the log and the configuration doesn't forbid it.
    static bool Enabled() { return enabled && ConfigurationAllows(); }

    /// Returns "#group #message".
    static std::string MakeGroupMessageString(std::string_view group, Message message);
    static void Group(std::string_view group, Message message, LogType type = LogType::Log);
    /// The only function that other threads than the main thread may call, because it doesn't read the configuration.
    static void GroupThreaded(std::string_view group, Message message);

    static void Working(Message message) { Group("Working", message); }
    static void Engine(Message message) { Group("Engine", message); }
    static void DravixEngine(Message message) { Group("DravixEngine", message); }
    static void DravixObservable(Message message) { Group("DravixObservables", message); }
    static void ServerConnection(Message message) { Group("ServerConnections", message); }
    static void RealtimeStatistics(Message message) { Group("RealtimeStatistics", message); }
    static void Score(Message message) { Group("Score", message); }
    static void Transition(Message message) { Group("ZentideTransition", message); }
    static void Notifications(Message message) { Group("Notifications", message); }
    static void LogEditor(Message message) { Group("Editor", message); }

    // In these, the group is the name of the caller's class, of its method, or both.
    static void Class(Message message = "", Caller caller = Caller::current());
    static void Method(Message message = "", Caller caller = Caller::current());
    static void ClassMethod(Message message = "", Caller caller = Caller::current());
    template <class... Values>
    static void ClassFormat(CallersFormat format, const Values&... values) {
        if (Enabled())
            Class(Formatted(format.text, {FormatValue(values)...}), format.caller);
    }
    /// The name of the caller's class, and that of its method. Both are empty while the log is silent.
    static std::string GetClass(Caller caller = Caller::current());
    static std::string GetMethod(Caller caller = Caller::current());

    /// Logs "subGroup: message".
    static void Error(std::string_view subGroup, Message message);
    static void Error(Message message) { Error("Error", message); }
    static void ErrorView(Message message) { Error("View", message); }
    static void ErrorRealTimeConnection(Message message) { Error("RealTimeConnection", message); }
    static void Warning(std::string_view subGroup, Message message);
    static void Warning(Message message) { Warning("Warning", message); }
    template <class... Values>
    static void WarningFormat(std::string_view format, const Values&... values) {
        if (Enabled())
            Warning(Formatted(format, {FormatValue(values)...}));
    }

private:
    static bool ConfigurationAllows();
    /// Returns an invalid format as it is, so that logging never fails.
    static std::string Formatted(std::string_view format, std::initializer_list<FormatValue> values);
};

} // namespace Quarrow::Vexa
