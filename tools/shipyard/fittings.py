"""Small parts of every ship: rails, boats, portholes, anchors; and the points for effects and hits."""
from math import dist

from shipyard.geometry import Model, add, between, ellipse, ring, shade
from shipyard.hull import paint_on_side
from shipyard.ship import across


def rail(ship, path, height):
    color, up = ship.trim() if ship.rarity >= 5 else ship.colors.canvas, (0, height, 0)
    since_post = 1
    for start, end in zip(path, path[1:]):
        for level, radius in (up, .013), ((0, height / 2, 0), .007):
            ship.body.rod(add(start, level), add(end, level), radius, color, 3)
        steps = max(1, round(dist(start, end) / .45))
        for step in range(steps):
            since_post += dist(start, end) / steps
            if since_post > .35:
                foot, since_post = between(start, end, step / steps), 0
                ship.body.rod(foot, add(foot, up), .011, color, 3)


def boat(ship, at, x, length=1):
    if not ship.is_near:
        return
    hull, outline = Model(), [(0, .5), (.12, .25), (.15, -.1), (.1, -.5), (-.1, -.5), (-.15, -.1), (-.12, .25)]
    outline = [(a * length, b * length) for a, b in outline]
    hull.loft([ring(outline, (0, y, 0), scale) for y, scale in ((.08, .6), (.2, .96), (.25, 1), (.3, .7))],
              [(.95, .94, .9), ship.colors.accent, ship.colors.canvas, ship.colors.canvas])
    for side in across(x):
        foot, inward = ship.spot(side, at), -.22 if side > 0 else .22
        ship.misc.put(hull, foot)
        for z in (-.3 * length, .3 * length):
            davit = [add(foot, offset) for offset in ((inward, 0, z), (inward, .42, z), (0, .52, z), (0, .28, z))]
            for start, end in zip(davit, davit[1:]):
                ship.misc.rod(start, end, .018, ship.colors.metal, 3)


def vent(ship, at, x=0):
    for side in across(x) if ship.is_near else []:
        foot = ship.spot(side, at)
        ship.body.rod(foot, add(foot, (0, .34, 0)), .06, ship.colors.house, 6)
        ship.body.rod(add(foot, (0, .33, -.06)), add(foot, (0, .36, .13)), .06, ship.colors.house, 6, .11)
        ship.body.rod(add(foot, (0, .36, .12)), add(foot, (0, .361, .135)), .085, ship.colors.bottom, 6)


def crane(ship, at, x=0):
    if ship.is_near:
        foot = ship.spot(x, at)
        head, tip = add(foot, (0, .9, 0)), add(foot, (0, 1.25, -1.2))
        ship.body.rod(foot, head, .09, ship.colors.house, 6, .06)
        ship.body.rod(add(foot, (0, .25, 0)), tip, .05, ship.colors.accent, tip=.03)
        for start, end in (head, tip), (tip, add(tip, (0, -.5, 0))):
            ship.body.rod(start, end, .012, ship.colors.soot, 3)


def cargo(ship, at, x=0):
    for side in across(x) if ship.is_near else []:
        for offset, size, tint in ((0, 0, 0), .32, 1), ((.03, 0, .36), .26, .85), ((0, .32, .04), .22, 1.12):
            ship.misc.box(add(ship.spot(side, at), offset), (size, size, size), shade((.66, .5, .3), tint))


def depth_charges(ship, at, x):
    for side in across(x) if ship.is_near else []:
        for z in (at, at + .17, at + .34):
            centre = add(ship.spot(side, z), (0, .09, 0))
            for end in (-.11, .11):
                ship.misc.rod(centre, add(centre, (end, 0, 0)), .075, ship.colors.soot, 6)


def portholes(ship):
    form = ship.hull
    count = int(form.length * .8 / .45)
    for z in (((i + .5) / count - .5) * form.length * .8 for i in range(count)):
        for y in (form.deck(z) - .38, form.deck(z) - .7):
            if y > .3:
                is_lit = ship.rarity >= 5
                paint_on_side(ship, [(z + a, y + b) for a, b in ellipse(.11, .11, 6)],
                              ship.colors.light if is_lit else ship.colors.glass, is_lit)


def ground_tackle(ship):
    form, iron = ship.hull, ship.colors.soot
    z = form.length * .44
    for side in (1, -1):
        def on_side(ahead, down):
            return form.point(z + ahead, form.deck(z) - down, side, .04)

        for start, end in ((0, .22), (0, .62)), ((0, .62), (.17, .48)), ((0, .62), (-.17, .48)), ((-.09, .3), (.09, .3)):
            ship.body.rod(on_side(*start), on_side(*end), .03, iron)
        capstan = (side * form.half_width(z) * .45, form.deck(z - .8), z - .8)
        ship.body.lathe(capstan, [(.1, 0), (.06, .07), (.1, .15)], ship.colors.metal, 8)
        ship.body.rod(add(capstan, (0, .04, 0)), add(form.edge(z, side, -.08), (0, .02, 0)), .028, iron)
        for share in (-.44, -.3, .3):
            for ahead in (0, .16):
                ship.body.lathe(form.edge(form.length * share + ahead, side, -.16), [(.035, 0), (.045, .1)], iron, 5)


def rigging(ship):
    """Adds a staff at each end, and a line over all masts."""
    form, heads = ship.hull, sorted(ship.mastheads, key=lambda head: head[2])
    feet = [ship.spot(0, form.length * share) for share in (-.485, .485)]
    stern, bow = (add(foot, (0, .75, 0)) for foot in feet)
    ship.points['Flag'].append(stern)
    if ship.is_near:
        for foot, top in zip(feet, (stern, bow)):
            ship.body.rod(foot, top, .02, ship.colors.canvas)
    has_clear_deck = 'WeaponBomberPlane1' in ship.mounts
    line = heads if has_clear_deck else [stern, *heads, bow] if heads else []
    for start, end in zip(line, line[1:]) if ship.is_near else []:
        ship.body.rod(start, end, .008, ship.colors.metal, 3)
    return line


def mark_points(ship):
    form, points = ship.hull, ship.points
    places = [form.length * share for share in (-.3, -.15, 0, .15, .3)]
    for name, side in ('Left', -1), ('Right', 1):
        points[f'{name}Hit'] = [form.point(z, form.deck(z) * .55, side) for z in places]
        points['MissingHit'] += [(side * (form.beam / 2 + 1.5 + i % 2 * 1.5), 0, z * 1.5) for i, z in enumerate(places)]
        points['SpecialLow'] += [form.point(z, .1, side) for z in places[1:4]]
        points['Flooding'].insert(0, form.point(places[2 + side], 0, side))  # the first leak faces the camera
    points['FrontHit'] = [form.point(form.length * .46, form.freeboard * .6, side) for side in (1, -1)]
    points['TopHit'] = [ship.spot(0, z) for z in places]
    points['SpecialMiddle'] = points['TopHit'][1:4]
    points['SpecialTop'] = points['SpecialTop'] or [points['TopHit'][2]]
    points['Fire'] = (points['Fire'][:1] or [points['TopHit'][2]]) + [points['TopHit'][0], points['TopHit'][4]]
    points['BowWave'] = [form.point(form.length / 2, 0, 0)]
    points['Wake'] = [form.point(-form.length / 2, 0, 0)]


def finish(ship):
    if ship.is_near:
        for side in (1, -1):
            rail(ship, [ship.hull.edge(z, side, -.03) for z in ship.hull.frames(28)], .18)
        portholes(ship)
        ground_tackle(ship)
    ship.dressing_line = rigging(ship)
    mark_points(ship)


PIECES = [boat, vent, crane, cargo, depth_charges]
