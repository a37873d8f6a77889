"""Structures on the deck: houses, bridges, funnels, masts, flight decks."""
from shipyard.fittings import rail
from shipyard.geometry import add, between, ellipse, rectangle, ring, shade, sub, times
from shipyard.ship import Floor


def house(ship, at, length, width, height=.55, x=0):
    foot = min(ship.floor(x, at - length / 2), ship.floor(x, at + length / 2), ship.floor(x, at))
    top = ship.floor(x, at) + height
    inset = height * (1 - ship.taper) * 3
    lower, upper = ring(ship.outline(width, length), (x, foot, at)), ring(ship.outline(width - inset, length - inset), (x, top, at))
    ship.body.loft([lower, upper], [ship.colors.house, shade(ship.colors.deck, .85)], smooth=ship.corners == 'round')
    ship.floors.append(Floor(x, at, width - inset, length - inset, top))
    if ship.is_near:
        windows(ship, lower, upper, 1 - .3 / (top - foot), 1 - .18 / (top - foot), .42, .26)
        rail(ship, upper + upper[:1], .14)


def windows(ship, lower, upper, sill, head, spacing, share):
    """Adds windows to the walls between two rings; sill and head are shares of their height. Those of rare ships are
    lit."""
    centre = between(lower[0], lower[len(lower) // 2], .5)
    is_lit = ship.rarity >= 5
    for i in range(len(lower)):
        def on_wall(along, up):
            return between(between(lower[i - 1], lower[i], along), between(upper[i - 1], upper[i], along), up)

        x, _, z = sub(lower[i], lower[i - 1])
        length = (x * x + z * z) ** .5
        count = round(length / spacing)
        away = sub(on_wall(.5, 0), centre)
        outward = times((z, 0, -x), (1 if z * away[0] - x * away[2] > 0 else -1) / (length or 1))
        for pane in range(count):
            left, right = (pane + .5 - share / 2) / count, (pane + .5 + share / 2) / count
            corners = [on_wall(left, sill), on_wall(right, sill), on_wall(right, head), on_wall(left, head)]
            ship.body.face([add(corner, times(outward, .012)) for corner in corners], outward,
                           ship.colors.light if is_lit else ship.colors.glass, is_lit)


def bridge(ship, at, width, length, storeys=2, x=0):
    y, z = ship.floor(x, at) - .1, at
    for storey in range(storeys):
        is_wheelhouse = storey == storeys - 1
        height = .5 + (.1 if storey == 0 else 0)
        outline = ship.outline(width, length)
        lower, upper = ring(outline, (x, y, z)), ring(outline, (x, y + height, z), ship.taper)
        ship.body.loft([lower, upper], ship.colors.house, smooth=ship.corners == 'round', lid=not ship.is_near)
        y += height
        if ship.is_near:
            windows(ship, lower, upper, *((.42, .82, .17, .8) if is_wheelhouse else (.55, .75, .3, .35)))
            gallery(ship, (x, y, z), width * ship.taper, length * ship.taper, has_wings=storey == storeys - 2)
        width, length, z = width * .86, length * .8, z + length * .03
    top = ROOFS[ship.roof](ship, (x, y, z), width, length)
    ship.points['Fire'].append((x, y - .6, at))
    ship.points['SpecialTop'].append((x, top, z))


def gallery(ship, at, width, length, has_wings):
    """The projecting floor above a storey."""
    colors = ship.colors
    if ship.roof == 'eaves':
        outline = ship.outline(width + .36, length + .36)
        ship.body.loft([ring(outline, add(at, (0, -.04, 0))), ring(outline, add(at, (0, .09, 0)), .68)], colors.accent)
        ship.body.slab(outline, add(at, (0, -.07, 0)), .03, ship.trim())
    else:
        outline = ship.outline(width + .18, length + .18)
        ship.body.slab(outline, add(at, (0, -.03, 0)), .07, ship.trim() if ship.rarity >= 4 else colors.hull, shade(colors.house, .7))
    if has_wings:
        ship.body.slab(rectangle(width + .8, .3), add(at, (0, -.02, 0)), .15, colors.house, colors.metal)
        for side, light in (1, (.3, 1, .45)), (-1, (1, .25, .2)):
            ship.body.box(add(at, (side * (width / 2 + .4), .03, .1)), (.05, .07, .09), light, glows=True)


def flat_roof(ship, at, width, length):
    """Battlements and a range finder."""
    for x, z in ship.outline(width * 1.1, length * 1.15) if ship.is_near else []:
        ship.body.box(add(at, (x, 0, z)), (.1, .17, .1), ship.colors.house)
    ship.body.lathe(at, [(width * .24, 0), (width * .24, .26), (width * .15, .36)], ship.colors.hull, ship.sides(10))
    for side in (1, -1):
        ship.body.rod(add(at, (0, .24, 0)), add(at, (side * width * .62, .24, 0)), .05, ship.trim(), ship.sides(6), .065)
    return at[1] + .36


def eaves_roof(ship, at, width, length):
    outline = ship.outline(width, length)
    ship.body.loft([ring(outline, add(at, (0, y, 0)), scale) for scale, y in ((1.1, 0), (.55, .17), (.12, .45))], ship.colors.accent)
    ship.body.lathe(add(at, (0, .45, 0)), [(.03, 0), (.08, .08), (0, .3)], ship.trim(), ship.sides(6))
    return at[1] + .45


def dome_roof(ship, at, width, length):
    r = min(width, length) * .45
    profile = [(.85, 0), (1, .35), (.9, .75), (.55, 1.1), (.12, 1.35), (0, 2)] if ship.is_near else [(1, 0), (.9, .75), (0, 1.5)]
    ship.body.lathe(at, [(a * r, b * r) for a, b in profile], ship.colors.brass, ship.sides(12))
    return at[1] + r * 1.3


ROOFS = {'flat': flat_roof, 'eaves': eaves_roof, 'dome': dome_roof}


def funnel(ship, at, width, height, length=None, x=0):
    colors, foot, outline = ship.colors, ship.spot(x, at), ship.oval(width, length or width * 1.4)

    def level(share):
        return add(foot, (0, height * share, -ship.lean * height * share))

    band = colors.accent if ship.rarity >= 2 else colors.house
    storeys = [(-.05, 1.3, colors.hull), (.14, 1.25, colors.hull), (.2, 1, colors.house), (.62, .95, ship.trim()), (.65, .95, band),
               (.8, .93, ship.trim()), (.83, .93, colors.house), (.9, .92, colors.soot), (.91, 1, colors.soot), (1, .96, colors.soot)]
    storeys = storeys if ship.is_near else [(0, 1.1, colors.house), (.65, 1, band), (.85, 1, colors.soot), (1, 1, colors.soot)]
    rings = [ring(outline, level(share), scale * (1 - (1 - ship.taper) * share * 2)) for share, scale, _ in storeys]
    ship.body.loft(rings, [color for *_, color in storeys], smooth=ship.corners != 'pointed')
    for side in (1, -1) if ship.is_near else []:  # steam pipes
        aside = (side * width * .3, 0, (length or width * 1.4) * .5)
        ship.body.rod(add(level(0), aside), add(level(.86), aside), .025, colors.metal)
    ship.points['Funnel'].append(level(1))


def mast(ship, at, height, legs=1, yards=2, radar=0, x=0):
    colors, foot = ship.colors, ship.spot(x, at)

    def level(share):
        return add(foot, (0, height * share, -ship.lean * height * share * .7))

    ship.body.rod(foot, level(1), .04 + height * .009, colors.metal, ship.sides(6), .018)
    for side in (1, -1) if legs == 3 else []:
        ship.body.rod(ship.spot(x + side * height * .09, at - height * .15), level(.62), .045, colors.metal, ship.sides(6))
    if legs == 3:
        ship.body.slab(ship.outline(.5, .55), level(.6), .22, colors.house, colors.metal)
    for yard in range(yards if ship.is_near else 0):
        for side in (1, -1):
            centre = level(.72 + yard * .13)
            ship.body.rod(centre, add(centre, (side * height * (.2 - yard * .06), 0, 0)), .026, colors.metal, tip=.014)
    if radar and ship.is_near:
        aerial(ship, add(level(.5), (0, 0, .25)), radar)
    head = level(1)
    ship.body.sheet([head, add(head, (0, -.24, 0)), add(head, (.12, -.17, -.85))], colors.accent)
    ship.mastheads.append(level(.92))
    ship.points['CustomFlag'] += [add(level(.72), (side * height * .19, 0, 0)) for side in (1, -1)] + [level(.88)]


def aerial(ship, at, width):
    ship.body.slab(ellipse(.3, .55, 6), add(at, (0, -.04, -.1)), .04, ship.colors.metal)
    for y in (.08, .2, .32):
        ship.body.rod(add(at, (-width / 2, y, 0)), add(at, (width / 2, y, 0)), .014, ship.colors.silver, 3)
    for share in (-.5, -.25, 0, .25, .5):
        ship.body.rod(add(at, (width * share, 0, 0)), add(at, (width * share, .36, 0)), .014, ship.colors.silver, 3)


def flight_deck(ship, at, length, width, height, hangar=.7):
    """The deck stands on pillars, above a hangar with this share of its length."""
    colors, form = ship.colors, ship.hull
    y, w, l = form.deck(at) + height, width / 2, length / 2
    walls = [ring(ship.outline(form.beam * .86, length * hangar), (0, level, at - .3)) for level in (form.freeboard, y - .12)]
    ship.body.loft(walls, colors.house, lid=False)
    half = [(w * .5, l), (w, l * .66), (w, -l * .8), (w * .75, -l)]
    outline = half + [(-x, z) for x, z in half[::-1]]
    ship.body.slab(outline, (0, y - .14, at), .14, colors.accent if ship.rarity >= 3 else colors.hull, colors.runway)
    ship.floors.append(Floor(0, at, width, length, y))
    runway(ship, (0, y + .012, at), width, length)
    if not ship.is_near:
        return
    windows(ship, *walls, .4, .8, .9, .62)
    for z in (at + l * share for share in (-.93, -.82, .72, .84, .94)):
        for side in (1, -1):
            ship.body.rod(form.edge(z, side, -.1), (side * w * .5, y - .14, z), .05, colors.metal)
    for side in (1, -1):  # walkways beside the deck
        ship.body.slab(rectangle(.26, l * 1.3), (side * (w + .1), y - .3, at - l * .08), .05, colors.metal)
        rail(ship, [(side * (w + .22), y - .25, at + l * share) for share in (-.73, .57)], .16)


def runway(ship, at, width, length):
    def mark(x, z, across, along, color, glows=False):
        ship.body.face(ring(rectangle(across, along), add(at, (x, 0, z))), (0, 1, 0), color, glows)

    white, dashes = (.95, .95, .9), int(length / 1.3)
    for i in range(dashes):
        mark(0, ((i + .5) / dashes - .5) * length * .9, .09, .65, white)
    for side in (1, -1):
        mark(side * width * .36, -length * .06, .06, length * .76, ship.colors.gold)
        for i in range(1, 4):
            mark(side * i * width * .09, -length * .46, width * .045, length * .05, white)
        for i in range(dashes if ship.rarity >= 4 and ship.is_near else 0):
            mark(side * width * .46, ((i + .5) / dashes * .7 - .39) * length, .09, .09, ship.colors.light, True)
    for share in (-.16, .22):  # lifts
        ship.body.face(ring(rectangle(width * .42, width * .42), add(at, (0, -.006, length * share))), (0, 1, 0),
                       shade(ship.colors.runway, .78))


PIECES = [house, bridge, funnel, mast, flight_deck]
