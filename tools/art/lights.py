"""Light that moves: the halo and the sparks of the box, its trails, the beam to a place that will take a card."""
import math

from drawing import Picture, oval, path, through
from palette import *


def twinkle(p, x, y, r, colour, opacity=1):
    waist = r * 0.2
    p.fill(through((x, y - r, 0), (x + waist, y - waist, 0.4), (x + r, y, 0), (x + waist, y + waist, 0.4), (x, y + r, 0),
                   (x - waist, y + waist, 0.4), (x - r, y, 0), (x - waist, y - waist, 0.4)), colour, opacity)


def glow(p, x, y, r, colour, opacity):
    p.fill(oval(x, y, r), p.glow(x, y, r, r, (0, f"{colour}/{opacity}"), (0.5, f"{colour}/{opacity * 0.4}"), (1, f"{colour}/0")))


def petals(count, half_width, colour, turn=0):
    """A layer of the halo. The card hides everything within 60 of the middle."""
    p = Picture(256, 256)
    light = p.glow(0, 0, 127, 127, (0, colour), (0.55, f"{colour}/0.75"), (1, f"{colour}/0.05"))
    for i in range(count):
        reach = 126 if i % 2 else 112
        with p.placed(128, 128, turn=turn + 360 * i / count):
            p.fill(through((30, 0, 0), (76, -half_width), (reach, 0, 0.15), (76, half_width)), light)
    return p


def halo():
    # The layers add their light to the ground, so amber comes out as pale gold.
    p = Picture(256, 256)
    p.fill(oval(128, 128, 127), p.glow(128, 128, 127, 127, (0, AMBER), (0.5, f"{AMBER}/0.8"), (0.75, f"{ORANGE}/0.3"),
                                       (1, f"{ORANGE}/0")))
    p.save("Anims/FxBox/Halo1")
    # What turns is rastered in steps from its nominal size. From this one, a step just fits the commonest screen.
    width = 200
    petals(12, 13, AMBER).save("Anims/FxBox/Halo2", width)
    p = Picture(256, 256)
    for i in range(9):
        angle, away = math.tau * i / 9 + 0.25, (114, 98, 107)[i % 3]
        twinkle(p, 128 + away * math.cos(angle), 128 + away * math.sin(angle), (8, 11, 6)[i % 3], PAPER)
    p.save("Anims/FxBox/Halo3", width)

    # White, since the game colours it. Round, since beside an equation a twinkle reads as a plus sign.
    p = Picture(48, 48)
    glow(p, 24, 24, 23, "#ffffff", 0.6)
    p.fill(oval(24, 24, 7.5), "#ffffff", 0.8)
    p.save("Anims/FxBox/Spark")


def ribbon():
    """The same all along, so a short piece serves, which the painter has at hand in every frame."""
    p = Picture(32, 64)
    p.fill("M0 0L32 0L32 64L0 64Z", p.slope(0, 0, 0, 64, (0, f"{ORANGE}/0"), (0.3, f"{AMBER}/0.22"), (0.44, f"{SUN}/0.5"),
                                            (0.5, f"{GLOW}/0.9"), (0.56, f"{SUN}/0.5"), (0.7, f"{AMBER}/0.22"),
                                            (1, f"{ORANGE}/0")))
    return p


def beam():
    """Two threads that wind around each other. Eight frames, the first four in the lower row, make one turn."""
    p = Picture(256, 256)
    for frame in range(8):
        with p.placed(64 * (frame % 4) + 32, 128 if frame < 4 else 0):
            # It ends on the dragged card, whose face must stay readable: so it fades on its way there.
            p.fill(oval(0, 44, 28, 44), p.glow(0, 44, 28, 44, (0, f"{SUN}/0.6"), (1, f"{SUN}/0")))
            for side, colour in ((-1, SUN), (1, PAPER)):
                points = [(side * 13 * math.sin(math.pi * i / 32) * math.sin(math.tau * (i / 32 - frame / 8)), 4 * i)
                          for i in range(33)]
                outline = [(x - 2.6, y) for x, y in points] + [(x + 2.6, y) for x, y in reversed(points)]
                p.fill(path("M", *outline[0]) + "".join(path("L", *point) for point in outline[1:]) + "Z",
                       p.slope(0, 0, 0, 128, (0, colour), (0.5, f"{colour}/0.9"), (1, f"{colour}/0.1")))
    p.save("Anims/FxSnap/Beam")

    p = Picture(30, 30)
    glow(p, 15, 15, 13, SUN, 0.6)
    twinkle(p, 15, 15, 8, SUN)
    twinkle(p, 15, 15, 4.5, PAPER)
    p.save("Anims/FxSnap/End")


def taps():
    for name, rings in (("Tap", (34,)), ("DoubleTap", (34, 54))):
        p = Picture(128, 128)
        for colour, weight in ((PAPER, 6), (CORAL, 0)):
            p.fill(oval(64, 64, 15 + weight / 2), colour)
            for radius in rings:
                p.line(oval(64, 64, radius), colour, 7 + weight)
        p.save(f"Images/Fx/{name}")


def write():
    halo()
    ribbon().save("Anims/FxBoxTrail/Ribbon")
    beam()
    taps()
