/*
 * Builds the lines of the developers' log and hands them to the runtime's Log by severity. Nearly
 * all calls pass through Group or WriteSubGroup, which test Enabled before they join any text. The
 * names of classes and methods aren't given by the caller but cut out of the signature in its
 * source location, in two steps: QualifiedName strips the signature, and LastName takes the last
 * part.
 */
#include "app/log/L.h"

#include "app/util/TextUtil.h"
#include "backend/ConfigManager.h"
#include "config/DebugSwitches.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

namespace {

void Write(L::LogType type, std::string line) {
    const auto sink = type == L::LogType::Error ? Log::Error : type == L::LogType::Warning ? Log::Warning : Log::Info;
    sink(std::move(line));
}

void WriteSubGroup(L::LogType type, std::string_view subGroup, L::Message message) {
    if (L::Enabled())
        Write(type, std::string(subGroup).append(": ").append(message.text));
}

/// "Ref<A> Game::(anonymous namespace)::Pool<A>::Take(int) [T = A]" gives "Game::Pool::Take".
std::string QualifiedName(std::string_view function) {
    // This has to come before the loop, which stops at the first "(" outside of angle brackets and
    // would take this one for the parameter list.
    const std::string signature = TextUtil::ReplaceAll(function, "(anonymous namespace)::", "");
    std::string name;
    int depth = 0;
    for (const char letter : signature) {
        // A "<" raises the depth before the letter is tested, and a ">" lowers it only afterwards,
        // so both brackets are dropped with what they enclose: "Pool<A>::Take" becomes
        // "Pool::Take".
        depth += letter == '<';
        if (depth == 0 && letter == '(')
            break;
        if (depth == 0)
            name += letter;
        // The test for a positive depth matters for names such as "operator->", whose ">" closes
        // nothing. Without it the depth would fall to -1 and the rest of the name would be lost.
        depth -= letter == '>' && depth > 0;
    }
    // Cuts off the return type and whatever else precedes the last space. If there is no space,
    // npos + 1 wraps round to 0 and the whole name stays.
    return name.substr(name.rfind(' ') + 1);
}

std::string LastName(const std::string& qualified) {
    // For "Game::Pool" this finds the second colon and gives "Pool". A name without a colon comes
    // back whole, by the same wrap to 0.
    return qualified.substr(qualified.rfind(':') + 1);
}

} // namespace

bool L::ConfigurationAllows() {
    return Config::AreLogsEnabled(ConfigManager::Data());
}

std::string L::MakeGroupMessageString(std::string_view group, Message message) {
    return std::string("#").append(group).append(" #").append(message.text);
}

void L::Group(std::string_view group, Message message, LogType type) {
    if (Enabled())
        Write(type, MakeGroupMessageString(group, message));
}

void L::GroupThreaded(std::string_view group, Message message) {
    if (enabled)
        Write(LogType::Log, MakeGroupMessageString(group, message));
}

void L::Class(Message message, Caller caller) {
    // The caller must be handed on. If GetClass used its default argument here, it would record
    // this function and log "L" as the class.
    Group(GetClass(caller), message);
}

void L::Method(Message message, Caller caller) {
    Group(GetMethod(caller), message);
}

void L::ClassMethod(Message message, Caller caller) {
    Group(GetClass(caller) + "." + GetMethod(caller), message);
}

std::string L::GetClass(Caller caller) {
    // Spares the work on the signature while the log is silent; Group then drops the message as
    // well.
    if (!Enabled())
        return "";
    const std::string name = QualifiedName(caller.function_name());
    if (name.empty())
        return "<Method:MethodIsNull>";
    const std::size_t end = name.rfind("::");
    // "Game::Pool::Take" is cut to "Game::Pool", which gives "Pool". For a free function in a
    // namespace this gives the namespace's name, and only a name without "::" gets the
    // placeholder.
    return end == name.npos ? "<Method:ReflectedIsNull>" : LastName(name.substr(0, end));
}

std::string L::GetMethod(Caller caller) {
    if (!Enabled())
        return "";
    const std::string name = QualifiedName(caller.function_name());
    return name.empty() ? "<Method:MethodIsNull>" : LastName(name);
}

void L::Error(std::string_view subGroup, Message message) {
    WriteSubGroup(LogType::Error, subGroup, message);
}

void L::Warning(std::string_view subGroup, Message message) {
    WriteSubGroup(LogType::Warning, subGroup, message);
}

std::string L::Formatted(std::string_view format, std::initializer_list<FormatValue> values) {
    try {
        return FormatAll(Culture::Device(), format, values);
    } catch (const FormatException&) {
        return std::string(format);
    }
}

} // namespace Quarrow::Vexa
