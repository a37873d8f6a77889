"""Distinctive parts of ships, and decorations for rare ones."""
import random
from math import dist

from shipyard.geometry import add, between, ellipse, ring, shade
from shipyard.hull import paint_on_side
from shipyard.ship import Floor, across

SIGNAL_COLORS = [(.9, .25, .2), (.98, .82, .25), (.95, .95, .92), (.2, .45, .85)]


def dazzle(ship, color, count=6):
    """Diagonal stripes on the sides."""
    form = ship.hull
    for i in range(count):
        start, width, slant = ((i + .3) / count * .72 - .36) * form.length, form.length / count * (.2 + i % 3 * .07), (.7, -.5)[i % 2]
        strips = 3 if ship.is_near else 1
        for a, b in ((start + width * n / strips, start + width * (n + 1) / strips) for n in range(strips)):
            for low, high in ((0, .5), (.5, 1)) if ship.is_near else ((0, 1),):
                corners = [(z + slant * up, .1 + (form.deck(z + slant * up) - .36) * up) for z, up in ((a, low), (b, low), (b, high), (a, high))]
                paint_on_side(ship, corners, color, lift=.01)


def lantern(ship, at, x=0, height=.7):
    for side in across(x) if ship.is_near else []:
        foot = ship.spot(side, at)
        top = add(foot, (0, height, 0))
        ship.body.rod(foot, top, .02, ship.trim(), 3)
        ship.body.lathe(top, [(.05, 0), (.13, .09), (.13, .19), (.05, .28)], ship.colors.lantern, 6, glows=True)
        ship.body.lathe(add(top, (0, .26, 0)), [(.13, 0), (0, .1)], ship.trim(), 6)


def bells(ship, at, height, count):
    """A mast with several yards of bells."""
    foot = ship.spot(0, at)
    ship.body.rod(foot, add(foot, (0, height, 0)), .08, ship.colors.brass, ship.sides(6), .03)
    for yard in range(count if ship.is_near else 0):
        centre, reach, size = add(foot, (0, height * (.92 - yard * .17), 0)), .35 + yard * .24, .13 + yard * .03
        for side in (1, -1):
            end = add(centre, (side * reach, 0, 0))
            ship.body.rod(centre, end, .03, ship.colors.metal)
            ship.body.lathe(add(end, (0, -size * 2, 0)), [(size * r, size * y) for r, y in ((1.1, 0), (.75, .4), (.6, 1.4), (.1, 2))],
                            ship.colors.gold, 8)
    ship.mastheads.append(add(foot, (0, height, 0)))
    ship.points['CustomFlag'] += [add(foot, (side * .3, height * .75, 0)) for side in (1, -1)] + [add(foot, (0, height, 0))]


def spikes(ship, at, x, height, color, count=3, glows=0):
    """A cluster of crystals, ice or coral."""
    dice = random.Random(f'{ship.name} {at}')
    for side in across(x):
        foot = ship.spot(side, at)
        for _ in range(count if ship.is_near else 1):
            size = height * dice.uniform(.55, 1)
            tip = add(foot, (dice.uniform(-.3, .3) * size + side * .06 * size, size, dice.uniform(-.4, .4) * size))
            tint = shade(color, dice.uniform(.75, 1.1))
            ship.body.rod(foot, between(foot, tip, .7), size * .07, tint, 5, size * .11, glows)
            ship.body.rod(between(foot, tip, .7), tip, size * .11, shade(tint, 1.15), 5, 0, glows)


def ram(ship, length, color):
    form = ship.hull
    root = form.point(form.length * .47, form.deck(form.length / 2) * .55, 0)
    ship.body.rod(root, add(root, (0, .1, length)), .24, color, 4, 0)


def tower(ship, at, x, width, height):
    """A round tower."""
    r, colors = width / 2, ship.colors
    for side in across(x):
        foot = ship.spot(side, at)
        ship.body.lathe(foot, [(r * 1.15, 0), (r * .9, height * .8), (r * 1.2, height * .86), (r * 1.2, height)],
                        [colors.house, colors.accent, colors.house, colors.soot], ship.sides(10))
        for place in ring(ellipse(width * 1.08, width * 1.08, 6), add(foot, (0, height, 0))) if ship.is_near else []:
            ship.body.box(place, (r * .45, r * .45, r * .45), ship.trim() if ship.rarity >= 4 else colors.house)


def gate(ship, at, width, height):
    """A portcullis between two towers."""
    tower(ship, at, width / 2, .65, height)
    foot = ship.spot(0, at)
    ship.body.slab([(width / 2, .2), (width / 2, -.2), (-width / 2, -.2), (-width / 2, .2)], add(foot, (0, height * .62, 0)), .35,
                   ship.colors.house, ship.colors.accent)
    for share in (-.24, -.12, 0, .12, .24) if ship.is_near else []:
        ship.body.rod(add(foot, (width * share, height * .62, 0)), add(foot, (width * share, .3, 0)), .04, ship.colors.brass, tip=.02)


def crown(ship, at, height, size):
    """A crown around a mast, at this height above the water."""
    centre = (0, height, at)
    ship.body.lathe(centre, [(size * .3, -size * .3), (size * .85, 0), (size, size * .35)], ship.colors.gold, ship.sides(12))
    for foot in ring(ellipse(size * 1.8, size * 1.8, 6), add(centre, (0, size * .3, 0))) if ship.is_near else []:
        ship.body.rod(foot, add(foot, (foot[0] * .3, size * .85, (foot[2] - at) * .3)), size * .25, ship.colors.gold, 4, 0)


def reactor(ship, at, size):
    foot, r = ship.spot(0, at), size / 2
    ship.body.lathe(foot, [(r * 1.3, 0), (r * 1.1, r * .4), (r * .7, r * .5)], ship.trim(), ship.sides(12))
    ball = [(.4, .45), (.85, .8), (1, 1.35), (.85, 1.9), (.45, 2.25), (0, 2.35)]
    ship.body.lathe(foot, [(a * r, b * r) for a, b in ball], [shade(ship.colors.light, f) for f in (.55, .75, 1, 1.15, 1.3, 1.3)],
                    ship.sides(12), glows=True)
    for x, z in ellipse(2, 2, 6) if ship.is_near else []:
        rib = [add(foot, (x * a * r, b * r, z * a * r)) for a, b in ((1.15, .3), (1.3, 1.4), (.95, 2.3), (.4, 2.9))]
        for start, end in zip(rib, rib[1:]):
            ship.body.rod(start, end, r * .11, ship.colors.metal, tip=r * .08)


def wings(ship, at, span, color):
    """Feathers that point aft from the bow."""
    form = ship.hull
    for side in (1, -1):
        root = form.point(at, form.deck(at) - .3, side, .03)
        for feather in range(4 if ship.is_near else 2):
            tip = form.edge(at - span * (1 - feather * .14), side, .4 - feather * .07)
            ship.body.rod(root, add(tip, (0, span * (.3 - feather * .13), 0)), span * .05, shade(color, 1 - feather * .06), 4, .01)


def crag(ship, at, width, height, x=0):
    """A rock on the deck."""
    for side in across(x):
        dice = random.Random(f'{ship.name} {at} {side}')
        foot = ship.floor(side, at)
        levels = [(-.6 - foot, 1.25), (0, 1.05), (height * .4, .9), (height * .75, .62), (height, .42)]
        rings = [[(side + a * scale * dice.uniform(.8, 1.15), foot + y + dice.uniform(-.1, .1) * height * (0 < y < height),
                   at + b * scale * dice.uniform(.8, 1.15)) for a, b in ellipse(width, width * 1.3, 9 if ship.is_near else 5)]
                 for y, scale in (levels if ship.is_near else levels[::2])]
        rock = ship.colors.rock
        ship.body.loft(rings, [shade(rock, .7), rock, shade(rock, 1.15), shade(rock, 1.3), ship.colors.moss][:len(rings)])
        ship.floors.append(Floor(side, at, width * .3, width * .3, foot + height))


def signal_flags(ship):
    number = 0
    for start, end in zip(ship.dressing_line, ship.dressing_line[1:]):
        count = int(dist(start, end) / .5)
        for i in range(1, count - 1):
            a, b = between(start, end, i / count), between(start, end, (i + .55) / count)
            ship.body.sheet([a, b, add(between(a, b, .5), (.05, -.3, 0))], SIGNAL_COLORS[number % len(SIGNAL_COLORS)])
            number += 1


def figurehead(ship):
    head = ship.hull.edge(ship.hull.length / 2, 0)
    root = ship.hull.point(ship.hull.length / 2, head[1] - .6, 0)
    scroll = [root] + [add(head, offset) for offset in ((0, -.05, .03), (0, .3, .2), (0, .55, .1))]
    for start, end, radius in zip(scroll, scroll[1:], (.1, .12, .09)):
        ship.body.rod(start, end, radius, ship.colors.gold, 6, radius * .9)
    ship.body.lathe(scroll[-1], [(0, -.05), (.14, .12), (0, .36)], ship.colors.light, 4, glows=True)


def glowing_line(ship):
    frames = ship.hull.frames(36)[2:-1]
    for aft, fore in zip(frames, frames[1:]):
        paint_on_side(ship, [(aft, .17), (fore, .17), (fore, .23), (aft, .23)], ship.colors.light, True)


def finish(ship):
    if not ship.is_near:
        return
    if ship.rarity in (4, 5):
        signal_flags(ship)
    if ship.rarity >= 5:
        figurehead(ship)
    if ship.rarity >= 6:
        glowing_line(ship)


PIECES = [dazzle, lantern, bells, spikes, ram, tower, gate, crown, reactor, wings, crag]
