"""What would outlive its owner must not compile.

MistakesTest.py COMPILER SRC
"""
import pathlib
import re
import subprocess
import sys

MISTAKES = pathlib.Path(__file__).with_name("Mistakes.cpp")

compiler, source = sys.argv[1:]
said = subprocess.run([compiler, "-std=c++20", "-fsyntax-only", "-Werror", "-I", source, MISTAKES],
                      capture_output=True, text=True).stderr
refused = {int(number) for number in re.findall(r"Mistakes\.cpp:(\d+):\d+:", said)}
marked = {number for number, line in enumerate(MISTAKES.read_text().splitlines(), 1) if line.endswith("// refused")}
if refused != marked:
    sys.exit(f"{said}\nAccepted: {sorted(marked - refused)}. Refused without a mark: {sorted(refused - marked)}.")
