"""A check that never fails looks just like a house in order, so it is shown houses that are not."""
import pathlib
import subprocess
import sys
import tempfile
import unittest

CHECK = pathlib.Path(__file__).resolve().parents[2] / "tools" / "check-includes"
FLOORS = ["engine", "gui", "play"]

# A file, its one line, and what the check says of it.
CASES = [
    ("play/Level.cpp", '#include "gui/Menu.h"', None),
    ("gui/Menu.h", "#include <vector>", None),
    ("engine/Window.cpp", "#include <SDL.h>", None),
    ("gui/menu/Menu.h", '#include "play/Level.h"', "Menu.h:1: play/Level.h: gui/ may not use play/"),
    ("engine/Loop.cpp", "  #  include <gui/Menu.h>", "engine/ may not use gui/"),
    ("gui/Menu.cpp", '#include "../play/Level.h"', "by its path from src/"),
    ("gui/Menu.cpp", '#include "engine/../play/Level.h"', "by its path from src/"),
    ("gui/Menu.cpp", "#include <SDL2/SDL.h>", "only engine/ may see the machine"),
    ("gui/Menu.cpp", "#include <pixman-1/pixman.h>", "only engine/ may see the machine"),
    ("attic/Junk.cpp", "", "not a floor"),
]


class IncludeCheck(unittest.TestCase):
    def test_says_where_an_include_goes_wrong(self):
        for name, line, complaint in CASES:
            with self.subTest(name=name, line=line), tempfile.TemporaryDirectory() as source:
                file = pathlib.Path(source, name)
                file.parent.mkdir(parents=True)
                file.write_text(line + "\n")
                check = subprocess.run([sys.executable, CHECK, source, *FLOORS], capture_output=True, text=True)
                self.assertEqual(check.returncode, 1 if complaint else 0, check.stderr)
                self.assertIn(complaint or "", check.stderr)


if __name__ == "__main__":
    unittest.main()
