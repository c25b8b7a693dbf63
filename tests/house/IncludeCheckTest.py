"""A check that never fails looks just like a house in order, so it is shown houses that are not."""
import pathlib
import subprocess
import sys
import tempfile
import unittest

CHECK = pathlib.Path(__file__).resolve().parents[2] / "tools" / "check-includes"
LIBRARY = "may include a library's header"
LIBRARIES = ["SDL2/SDL.h", "pixman.h", "curl/curl.h", "librsvg/rsvg.h", "cairo.h", "glib.h", "unicode/ucol.h",
             "httplib.h", "libsecret/secret.h", "rlottie.h", "libavcodec/avcodec.h", "nlohmann/json.hpp"]

# A file, its one line, and what the check says of it.
CASES = [
    ("src/play/Level.cpp", '#include "gui/Menu.h"', None),
    ("src/gui/menu/Menu.h", '#include "play/Level.h"', "Menu.h:1: play/Level.h: gui/ may not use play/"),
    ("src/engine/Loop.cpp", "  #  include <gui/Menu.h>", "engine/ may not use gui/"),
    ("src/gui/Menu.cpp", '#include "../play/Level.h"', "by its path from src/"),
    ("src/gui/Menu.cpp", '#include "engine/../play/Level.h"', "by its path from src/"),
    ("src/attic/Junk.cpp", "", "not a floor"),

    ("src/hub/core/Hub.cpp", '#include "profiles/model/Profile.h"', None),
    ("src/accounts/Login.cpp", '#include "backend/User.h"', None),
    ("src/profiles/game/State.cpp", '#include "levels/Progression.h"', None),
    ("src/shell/Hosts.cpp", '#include "hub/core/Hub.h"', None),
    ("src/backend/User.cpp", '#include "gui/Menu.h"', "backend/ may not use gui/"),
    ("src/accounts/Login.cpp", '#include "play/Level.h"', "accounts/ may not use play/"),
    ("src/accounts/Login.cpp", '#include "hub/core/Hub.h"', "accounts/ may not use hub/"),
    ("src/hub/core/Hub.cpp", '#include "accounts/Login.h"', "hub/ may not use accounts/"),
    ("src/hub/core/Hub.cpp", '#include "profiles/game/State.h"', "hub/ may not use profiles/game/"),
    ("src/profiles/sync/Sync.cpp", '#include "levels/Progression.h"', "profiles/ may not use levels/"),
    ("src/profiles/game/State.cpp", '#include "board/Board.h"', "profiles/game/ may not use board/"),
    ("src/play/Level.cpp", '#include "backend/User.h"', "play/ may not use backend/"),
    ("tests/hub/HubTest.cpp", '#include "gui/support/FakeHost.h"', "hub/ may not use gui/"),

    ("src/hub/login/Login.cpp", '#include "hub/tokens/Token.h"', None),
    ("src/hub/tokens/Token.cpp", '#include "hub/login/Login.h"', "hub/tokens/ may not use hub/login/, which lies above"),
    ("src/hub/core/Session.cpp", '#include "hub/login/Login.h"', "hub/core/ may not use hub/login/"),
    ("src/hub/core/Navigation.cpp", '#include "hub/login/Login.h"', None),
    ("src/accounts/base/UserType.h", '#include "accounts/flow/Flow.h"', "accounts/base/ may not use accounts/flow/"),
    ("src/accounts/attic/Junk.h", '#include "accounts/base/UserType.h"', "accounts/attic/ is missing in the table"),
    ("tests/hub/core/SessionTest.cpp", '#include "hub/login/Login.h"', None),

    ("src/gui/Menu.h", "#include <vector>", None),
    ("src/gui/Menu.h", "#include <fmt/format.h>", None),
    ("src/engine/Window.cpp", "#include <SDL.h>", None),
    ("modules/video/Decoder.cpp", "#include <libavcodec/avcodec.h>", None),
    ("tools/standin/Serve.cpp", "#include <httplib.h>", None),
    ("tools/levels/Record.cpp", "#include <httplib.h>", LIBRARY),
    *(("src/hub/core/Hub.cpp", f"#include <{header}>", LIBRARY) for header in LIBRARIES),
]


class IncludeCheck(unittest.TestCase):
    def test_says_where_an_include_goes_wrong(self):
        for name, line, complaint in CASES:
            with self.subTest(name=name, line=line), tempfile.TemporaryDirectory() as root:
                file = pathlib.Path(root, name)
                file.parent.mkdir(parents=True)
                file.write_text(line + "\n")
                check = subprocess.run([sys.executable, CHECK, root], capture_output=True, text=True)
                self.assertEqual(check.returncode, 1 if complaint else 0, check.stderr)
                self.assertIn(complaint or "", check.stderr)


if __name__ == "__main__":
    unittest.main()
