#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace backend {

struct Port {
    std::string name() const;

    int port_number = 0;
    std::string process_name;
    std::string protocol;
    std::string state;
    int pid = 0;
};

// Who holds which port, as Windows' netstat tells it. Here there is no such command: all that would run it fails. So
// the program asks nothing of it.
namespace OSUtils {

std::string RunCommand(const std::string& command);
std::vector<Port> GetNetStatPorts();
std::vector<Port> GetListeningNetStatPortsForProcess(int PID);
// Of the lines that hold every filter.
std::vector<Port> ParseNetstatOutput(std::string_view output, const std::vector<std::string>& filters = {});
// "-" for a process that isn't running.
std::string LookupProcess(int pid);

}  // namespace OSUtils
}  // namespace backend
