/*
 * Turns the text of netstat into Port records. Both queries go through RunNetstat, which runs the
 * command and hands its output to ParseNetstatOutput; there a line must pass the filters before
 * ReadLine takes it apart. As RunCommand throws here, both queries end in an Error, while the
 * parser still works on text from elsewhere.
 */
#include "backend/oauth/OSUtils.h"

#include <fmt/core.h>

#include <iterator>
#include <sstream>

#include "backend/http/Extensions.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/files/Files.h"

namespace backend {
namespace {

using namespace engine;

// "  TCP  [::1]:445  [::]:0  LISTENING  4". A line of UDP has no state.
std::optional<Port> ReadLine(const std::string& line) {
    std::istringstream stream(line);
    const std::vector<std::string> words(std::istream_iterator<std::string>(stream), {});
    // Rows are indented, so a line that starts with its first word is passed over, and so are
    // headings. The test for no words comes first, as the others read words[0].
    if (words.empty() || line.starts_with(words[0]) || (words[0] != "TCP" && words[0] != "UDP")) return std::nullopt;
    const bool isTcp = words[0] == "TCP";
    // The line above has five words, with the pid at index 4. Without a state it moves to 3.
    const std::size_t pidPlace = isTcp ? 4 : 3;
    if (words.size() <= pidPlace) return std::nullopt;

    const std::string& local = words[1];
    // The port follows the last colon: "[::1]:445" gives 445, whatever colons the address has.
    const std::optional<int> number = ParseInt(Split(local, ':').back());
    const std::optional<int> pid = ParseInt(words[pidPlace]);
    // Unlike a line that is no row, a malformed row isn't skipped: it fails the whole parse.
    if (!number || !pid) throw FormatError("A line of netstat has no number where one belongs");
    return Port{*number, OSUtils::LookupProcess(*pid), words[0] + (Contains(local, "[") ? "v6" : "v4"),
                isTcp ? words[3] : "", *pid};
}

std::vector<Port> RunNetstat(const std::vector<std::string>& filters) {
    try {
        return OSUtils::ParseNetstatOutput(OSUtils::RunCommand("netstat.exe -a -n -o"), filters);
    } catch (const Error& error) {
        Log::Exception(error);
        throw Error(fmt::format("Failed running Netstat.exe {}", error.what()), std::current_exception());
    }
}

}  // namespace

std::string Port::name() const {
    return fmt::format("{} ({} port {})", process_name, protocol, port_number);
}

std::string OSUtils::RunCommand(const std::string& command) {
    throw InvalidOperationError(fmt::format("Failed running command {}: only Windows has CMD.exe", command));
}

std::vector<Port> OSUtils::GetNetStatPorts() {
    return RunNetstat({});
}

std::vector<Port> OSUtils::GetListeningNetStatPortsForProcess(int PID) {
    return RunNetstat({std::to_string(PID), "LISTENING"});
}

std::vector<Port> OSUtils::ParseNetstatOutput(std::string_view output, const std::vector<std::string>& filters) {
    std::vector<Port> ports;
    for (const std::string& line : Split(output, '\n')) {
        if (!Extensions::ContainsAll(line, filters)) continue;
        if (std::optional<Port> port = ReadLine(line)) ports.push_back(std::move(*port));
    }
    return ports;
}

std::string OSUtils::LookupProcess(int pid) {
    try {
        // The kernel ends the name with a line break, which Trim takes off.
        return std::string(Trim(Files::Read(fmt::format("/proc/{}/comm", pid))));
    } catch (const IOError&) {
        return "-";
    }
}

}  // namespace backend
