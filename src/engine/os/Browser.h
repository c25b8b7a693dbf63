#pragma once

#include <string>

// The desktop's web browser. The game asks `Application::OpenUrl`, which checks the address first.
namespace engine::Browser {

// Starts the first program of $BROWSER that exists, else xdg-open, and doesn't wait for it. No shell is involved:
// the address is one argument, the last or in the place of "%s". Without any browser it raises an IOError.
void Open(const std::string& url);
// Whether the last page is known not to show: no program could be started, or xdg-open has given up since.
bool HasFailed();

}  // namespace engine::Browser
