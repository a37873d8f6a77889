"""A ship under construction: its finished parts, and the data that later pieces need."""
from collections import defaultdict, namedtuple
from math import cos, pi, sin
from types import SimpleNamespace

from shipyard.geometry import Model, ellipse

Mount = namedtuple('Mount', 'at yaw side')
Floor = namedtuple('Floor', 'x z width length height')


class Ship:
    def __init__(self, name, is_near):
        self.name, self.is_near = name, is_near  # small parts are omitted at a distance
        self.colors = SimpleNamespace()
        self.corners, self.roof, self.taper, self.lean = 'cut', 'flat', 1, 0
        self.size, self.rarity, self.is_scenery = 'S', 1, False
        self.moves = ''  # empty for the default of the ship's size
        self.hull = None
        self.body, self.misc, self.anti_air = Model(), Model(), Model()
        self.limbs, self.skeleton = Model(), []  # flexible parts, and their bones
        self.weapons = {}  # by type of weapon
        self.mounts = defaultdict(list)  # by type of weapon
        self.points = defaultdict(list)  # by their use
        self.floors = []
        self.mastheads = []
        self.dressing_line = []  # from the stern over the masts to the bow

    def sides(self, count):
        """Returns the number of sides of a round part."""
        return count if self.is_near else max(4, count // 3)

    def floor(self, x, z):
        """Returns the height of the floor at this place."""
        return max([self.hull.deck(z)] + [floor.height for floor in self.floors
                                          if abs(x - floor.x) <= floor.width / 2 and abs(z - floor.z) <= floor.length / 2])

    def spot(self, x, z):
        return x, self.floor(x, z), z

    def outline(self, width, length):
        """Returns the outline of a house, with corners in the style of the ship's nation."""
        w, l, r = width / 2, length / 2, min(width, length) / 2
        if self.corners == 'round':
            steps = 4 if self.is_near else 1
            arc = [(sin(pi / 2 * i / steps), cos(pi / 2 * i / steps)) for i in range(steps + 1)]
            r *= .8 if self.is_near else .5
            half = [(w - r + r * s, l - r + r * c) for s, c in arc] + [(w - r + r * s, r - l - r * c) for s, c in arc[::-1]]
        elif self.corners == 'pointed':
            half = [(w * .25, l), (w, l - r * .9), (w, r * .5 - l), (w * .55, -l)]
        else:
            half = [(w - r * .35, l), (w, l - r * .35), (w, r * .35 - l), (w - r * .35, -l)]
        return half + [(-x, z) for x, z in half[::-1]]

    def oval(self, width, length):
        """Returns the outline of a funnel."""
        return self.outline(width, length) if self.corners == 'pointed' else ellipse(width, length, self.sides(16))

    def trim(self):
        """Returns the colour of edges and caps, which depends on the rarity."""
        return self.colors.gold if self.rarity >= 5 else self.colors.silver if self.rarity == 4 else self.colors.metal

    def whole(self):
        """Returns a model with all parts and weapons in place."""
        model = Model()
        for part in self.body, self.misc, self.anti_air, self.limbs:
            model.faces += part.faces
        for kind, mounts in self.mounts.items():
            for mount in mounts:
                model.put(self.weapons[kind].whole(), mount.at, mount.yaw)
        return model


def across(x):
    """Parts that are not on the centre line are placed on both sides."""
    return (x, -x) if x else (0,)
