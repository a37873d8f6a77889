"""The hull with its deck. The waterline is y = 0, the middle of the ship z = 0."""
from dataclasses import dataclass
from math import sqrt

from shipyard.geometry import add, cross, shade, sub, times, unit

BOOT = .09  # the dark band above the water


def clamp(share):
    return min(1, max(0, share))


@dataclass
class Hull:
    length: float
    beam: float
    freeboard: float
    sheer: float = .5  # how much higher the bow is
    rake: float = .8  # how far the stem leans forward; negative for a ram
    flare: float = .3  # how much narrower the bow is at the water; negative if the sides lean inwards
    transom: float = .1  # width of the stern, as a share of the beam
    forecastle: float = 0  # height of a raised fore deck
    step: float = 0  # and its start

    def share(self, z):
        return clamp(z / self.length + .5)

    def deck(self, z):
        t = self.share(z)
        return (self.freeboard + self.sheer * clamp((t - .5) * 2) ** 2 + self.sheer * .15 * clamp(1 - t * 3) ** 2 +
                self.forecastle * clamp((z - self.step) / .5 + 1))

    def half_width(self, z):
        """Returns half the width at deck level."""
        t = self.share(z)
        stern = self.transom + (1 - self.transom) * sqrt(1 - clamp(1 - t / .26) ** 2)
        return self.beam / 2 * stern * (1 - .985 * clamp((t - .55) / .45) ** 2.2)

    def point(self, z, y, side=1, out=0):
        """Returns a point on the hull, at the frame that meets the deck at z."""
        height, bow = clamp(y / self.deck(z)), clamp((self.share(z) - .55) / .45)
        flare = self.flare * (.2 + 1.3 * bow) if self.flare > 0 else self.flare
        width = self.half_width(z) * (1 - flare * (1 - height ** 1.7))
        if y < 0:
            width *= sqrt(clamp(1 - (y / self.draught()) ** 2 * .9))
        return side * (width + out), y, z - self.rake * (1 - height ** 1.3) * bow ** 3

    def edge(self, z, side=1, out=0):
        return self.point(z, self.deck(z), side, out)

    def normal(self, z, y, side):
        z = min(max(z, -self.length / 2 + .03), self.length / 2 - .03)
        along = sub(self.point(z + .03, y), self.point(z - .03, y))
        x, up, ahead = unit(cross(sub(self.point(z, y), self.point(z, y - .03)), along))
        return x * side, up, ahead

    def draught(self):
        return self.beam * .1  # shallow, because the sea draws foam over everything just below it

    def frames(self, count):
        """The frames are closer together at the ends, where the hull is curved."""
        shares = [i / count for i in range(count + 1)]
        places = [((t + t * t * (3 - 2 * t)) / 2 - .5) * self.length for t in shares]
        return sorted(places + ([self.step - .5, self.step] if self.forecastle else []))


def hull(ship, **measures):
    ship.hull = Hull(**measures)
    frames = ship.hull.frames(48 if ship.is_near else 16)
    for side in (1, -1):
        plate(ship, frames, side)
    lay_deck(ship, frames)


def strakes(ship):
    """Returns the strakes from the keel up: the colour of each, and a function for the height of its upper edge, given
    that of the deck."""
    colors, draught = ship.colors, ship.hull.draught()
    stripe = colors.accent if ship.rarity >= 2 else colors.hull
    if not ship.is_near:
        return [(colors.bottom, lambda deck: 0), (colors.hull, lambda deck: deck - .24), (stripe, lambda deck: deck - .1),
                (colors.hull, lambda deck: deck)]
    return [(colors.bottom, lambda deck: -draught * .6), (colors.bottom, lambda deck: 0), (colors.bottom, lambda deck: BOOT),
            (shade(colors.hull, .86), lambda deck: deck * .36), (colors.hull, lambda deck: deck - .24),
            (stripe, lambda deck: deck - .13), (colors.hull, lambda deck: deck - .05), (ship.trim(), lambda deck: deck)]


def plate(ship, frames, side):
    form = ship.hull
    lower = [-form.draught()] * len(frames)
    for aft, fore in zip(frames, frames[1:]) if side == 1 else []:
        ship.body.face([form.point(z, lower[0], s) for z, s in ((aft, 1), (fore, 1), (fore, -1), (aft, -1))], (0, -1, 0),
                       ship.colors.bottom)
    for color, edge in strakes(ship):
        upper = [edge(form.deck(z)) for z in frames]
        for i in range(len(frames) - 1):
            corners = [(frames[i], lower[i]), (frames[i + 1], lower[i + 1]), (frames[i + 1], upper[i + 1]), (frames[i], upper[i])]
            normals = [form.normal(z, y, side) for z, y in corners]
            ship.body.face([form.point(z, y, side) for z, y in corners], add(normals[0], normals[2]), color, normals=normals)
        end = 0 if side == 1 else -1  # one side closes the stern, the other the stem
        ship.body.face([form.point(frames[end], y[end], s) for y, s in ((lower, 1), (upper, 1), (upper, -1), (lower, -1))],
                       (0, 0, -side), color)
        lower = upper


def lay_deck(ship, frames):
    seams = [-1, -.9, -.6, -.3, 0, .3, .6, .9, 1] if ship.is_near else [-1, 1]
    for number, (left, right) in enumerate(zip(seams, seams[1:])):
        is_margin = ship.is_near and number in (0, len(seams) - 2)
        color = shade(ship.colors.hull, .8) if is_margin else shade(ship.colors.deck, 1 - number % 2 * .07)
        for aft, fore in zip(frames, frames[1:]):
            ship.body.face([(ship.hull.half_width(z) * share, ship.hull.deck(z), z)
                            for z, share in ((aft, left), (aft, right), (fore, right), (fore, left))], (0, 1, 0), color)


def paint_on_side(ship, corners, color, glows=False, lift=.02):
    """Paints a patch on both sides; its corners are (z, y)."""
    for side in (1, -1):
        normal = ship.hull.normal(*corners[0], side)
        ship.body.face([add(ship.hull.point(z, y, side), times(normal, lift)) for z, y in corners], normal, color, glows)


PIECES = [hull]
