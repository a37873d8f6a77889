"""Turrets, tubes, racks, lances and aircraft. A ship has one model for each type of weapon, on all mounts of the type.
"""
from math import cos, radians, sin

from shipyard.geometry import Model, add, between, ellipse, rectangle, ring, shade
from shipyard.ship import Mount, across


class Weapon:
    """The base turns, and the barrels are raised around the pivot. Barrels and muzzles are relative to the pivot."""

    def __init__(self, controller, settings, pivot=(0, 0, 0), elevation=0):
        # Elevation of the muzzles at rest.
        self.controller, self.settings, self.elevation = controller, settings, elevation
        self.base, self.barrels, self.pivot, self.muzzles = Model(), Model(), pivot, []

    def whole(self):
        model = Model()
        model.put(self.base)
        model.put(self.barrels, self.pivot)
        return model


def sound(name):
    return f'GunShootSFXType = "{name}"'


def mount(ship, kind, make, at, x, lift, radius, aft, fires_across=False):
    """The first line with a type determines its model. By default, mounts in the rear half point aft."""
    if kind not in ship.weapons:
        ship.weapons[kind] = make()
    for side in across(x):
        foot = ship.spot(side, at)
        ship.body.lathe(add(foot, (0, -.2, 0)), [(radius, 0), (radius, lift + .22), (radius * 1.08, lift + .23), (radius * 1.08, lift + .27)]
                        if ship.is_near else [(radius, 0), (radius, lift + .27)], shade(ship.colors.hull, .9), ship.sides(14))
        looks_aft = at < 0 if aft is None else aft
        outward = (1 if side > 0 else -1) * (35 if side else 0)
        fires_to = 'BothSide' if not side or fires_across else 'RightSide' if side > 0 else 'LeftSide'
        ship.mounts[kind].append(Mount(add(foot, (0, lift + .07, 0)), 180 - outward if looks_aft else outward, fires_to))


def raised(length, degrees):
    return 0, length * sin(radians(degrees)), length * cos(radians(degrees))


def row(count, gap):
    return [(i - (count - 1) / 2) * gap for i in range(count)]


def turret(ship, size, barrels):
    colors, height = ship.colors, size * .4
    gun = Weapon('GunController', sound('gun_l_01' if size > 1.2 else 'gun_m_01'), (0, height * .5, size * .35), 7)
    outline = ship.outline(size, size * 1.25) if ship.is_near else rectangle(size * .9, size * 1.15)
    levels = [(0, 1, 0), (.25, 1.03, 0), (.85, .86 * ship.taper, -.05), (1, .72 * ship.taper, -.08)]
    paints = [shade(colors.house, .8), colors.house, ship.trim() if ship.rarity >= 4 else colors.house,
              colors.accent if ship.rarity >= 3 else shade(colors.house, .85)]
    if not ship.is_near:
        levels, paints = levels[::3], paints[1::2]
    gun.base.loft([ring(outline, (0, y * height, (z - .08) * size), scale) for y, scale, z in levels], paints, ship.corners == 'round')
    if ship.is_near and size > .8:
        gun.base.rod((-size * .58, height * .75, -size * .42), (size * .58, height * .75, -size * .42), size * .055, colors.metal, 6)
        gun.base.lathe((size * .15, height, -size * .25), [(size * .08, 0), (size * .06, size * .06)], colors.metal, 6)
    bore = size * (.05 if barrels > 2 else .06)
    for x in row(barrels, size * .23):
        breech, muzzle = (x, 0, 0), add((x, 0, 0), raised(size * 1.45, 7))
        gun.barrels.rod(breech, muzzle, bore * 1.15, colors.metal, (8 if size > .8 else 6) if ship.is_near else 3, bore * .8)
        if ship.is_near:
            gun.barrels.rod(breech, between(breech, muzzle, .26), bore * 2.1, colors.canvas, 6, bore * 1.4)
            gun.barrels.rod(between(breech, muzzle, .93), between(breech, muzzle, 1.005), bore, ship.trim(), 6)
        gun.muzzles.append(muzzle)
    return gun


def main_gun(ship, at, size, barrels, lift=0, x=0, aft=None):
    mount(ship, 'WeaponMainGun', lambda: turret(ship, size, barrels), at, x, lift, size * .45, aft)


def sub_gun(ship, at, size, barrels=2, lift=0, x=0, aft=None):
    mount(ship, 'WeaponSubGun', lambda: turret(ship, size, barrels), at, x, lift, size * .45, aft)


def mini_gun(ship, at, size=.4, lift=0, x=0):
    """A cluster of quick-firing barrels on an open mount."""
    def make():
        gun = Weapon('GunController', sound('gun_s_01'), (0, size * .55, 0), 5)
        gun.base.box((0, 0, 0), (size * .6, size * .55, size * .6), ship.colors.house, .7)
        gun.barrels.box((0, -size * .15, -size * .1), (size * .75, size * .4, size * .7), ship.colors.metal, .9)
        for side in row(3, size * .22):
            for height in row(2, size * .18):
                gun.muzzles.append(add((side, height, 0), raised(size * 1.3, 5)))
                gun.barrels.rod((side, height, 0), gun.muzzles[-1], size * .04, ship.colors.soot, 3)
        return gun

    mount(ship, 'WeaponMiniGun', make, at, x, lift, size * .4, None)


def tubes(ship, at, count=3, x=0):
    def make():
        launcher = Weapon('TorpedoLauncherController', sound('torpedo_launch'), (0, .13, 0))
        launcher.base.box((0, 0, -.15), (count * .16 + .08, .26, .35), ship.colors.house, .85)
        for side in row(count, .16):
            launcher.barrels.rod((side, 0, -.5), (side, 0, .55), .07, ship.colors.metal, ship.sides(8))
            if ship.is_near:
                launcher.barrels.rod((side, 0, .55), (side, 0, .68), .058, ship.colors.accent, 6, .02)
            launcher.muzzles.append((side, 0, .68))
        return launcher

    mount(ship, 'WeaponTorpedo', make, at, x, 0, .24, None)


def rockets(ship, at, size=.6, x=0, lift=0):
    def make():
        rack = Weapon('MissileGunController', sound('missile_launch'), (0, size * .5, 0), 28)
        rack.base.box((0, 0, 0), (size * .35, size * .6, size * .5), ship.colors.metal, .7)
        for side in row(2, size * .62):
            back, front = add((side, 0, 0), raised(-size * .5, 28)), add((side, 0, 0), raised(size * .75, 28))
            rack.barrels.rod(front, back, size * .29, ship.colors.house)
            rack.barrels.rod(between(front, back, .1), between(back, front, 1.02), size * .31, ship.trim())
            if ship.is_near:
                rack.barrels.rod(front, between(back, front, 1.25), size * .14, ship.colors.accent, 6, 0)
            rack.muzzles.append(front)
        return rack

    mount(ship, 'WeaponMissile1', make, at, x, lift, size * .42, None, fires_across=True)


def lance(ship, at, size, lift=0):
    def make():
        colors, gun = ship.colors, Weapon('LaserGunController', sound('laser_beam'), (0, size * .3, 0), 5)
        gun.base.lathe((0, 0, 0), [(size * r, size * y) for r, y in ((.5, 0), (.52, .18), (.38, .46), (.12, .58))],
                       [ship.trim(), colors.house, colors.house, colors.accent], ship.sides(12))
        tip = raised(size * 1.9, 5)
        gun.barrels.rod((0, 0, 0), tip, size * .07, colors.light, ship.sides(6), size * .03, glows=True)
        for side in (1, -1):
            gun.barrels.rod((side * size * .2, 0, 0), add(tip, (side * size * .11, 0, size * .1)), size * .13, colors.metal, 4, size * .03)
        for share in (.34, .48, .62) if ship.is_near else []:
            gun.barrels.rod(between((0, 0, 0), tip, share), between((0, 0, 0), tip, share + .03), size * (.36 - share * .2), ship.trim(), 8)
        gun.muzzles.append(tip)
        return gun

    mount(ship, 'WeaponLaser1', make, at, 0, lift, size * .45, None)


def anti_air(ship, at, x=0, drop=0):
    """Twin guns in a tub. Beside a flight deck it is mounted lower than the deck."""
    gun, colors = Model(), ship.colors
    tub = ellipse(.42, .42, ship.sides(10))
    gun.loft([ring(tub, (0, -.14, 0), .4), ring(tub, (0, 0, 0)), ring(tub, (0, .11, 0))], [colors.hull, colors.house, colors.soot], True)
    gun.box((0, .11, 0), (.17, .13, .17), colors.hull, .8)
    tip = add((0, .2, 0), raised(.42, 38))
    for side in row(2, .09):
        gun.rod((side, .2, 0), add(tip, (side, 0, 0)), .017, colors.metal, 3)
    for side in across(x):
        foot = (side, ship.floor(side * .7, at) - drop, at) if drop else ship.spot(side, at)
        if ship.is_near:
            ship.anti_air.put(gun, foot, 70 if side > 0 else -70 if side else 180)
        ship.points['AntiAir'].append(add(foot, (0, .4, 0)))


def aircraft(ship, at, x=0, yaw=0):
    """An aircraft that is parked on the deck."""
    plane, colors = Model(), ship.colors
    wing = [(.62, .06), (.62, -.07), (0, -.17), (-.62, -.07), (-.62, .06), (0, .15)]
    plane.rod((0, .19, .3), (0, .16, -.55), .1, colors.plane, ship.sides(8), .025)
    plane.slab(wing, (0, .13, .1), .025, colors.plane)
    if ship.is_near:
        plane.rod((0, .19, .3), (0, .19, .44), .1, colors.accent, 8, .07)
        plane.slab([(a * .36, b * .6) for a, b in wing], (0, .17, -.48), .015, colors.plane)
        plane.sheet([(0, .17, -.36), (0, .38, -.52), (0, .17, -.58)], colors.accent)
        plane.box((0, .25, .05), (.1, .08, .26), colors.glass, .6)
        plane.rod((-.15, .06, .46), (.15, .32, .46), .014, colors.soot, 3)
        for side in (1, -1):
            plane.face(ring(ellipse(.15, .15, 8), (side * .44, .16, .09)), (0, 1, 0), colors.accent)
            plane.rod((side * .17, .13, .18), (side * .17, 0, .2), .022, colors.soot, 3)
    ship.misc.put(plane, ship.spot(x, at), yaw)


def air_wing(ship, at):
    """The invisible starting points of bombers and torpedo planes. The levels are balanced for three of each."""
    for kind, plane, bombs in ('WeaponBomberPlane1', 'Bomber', 2), ('WeaponTorpedoPlane1', 'TorpedoPlane', 1):
        path = f'Assets/InnerResources/Prefab/Battle/Effects/Bullet/{plane}.prefab'
        ship.weapons[kind] = Weapon('AirPlaneLauncher', f'PlanePrefabPath = "{path}", BombSpawnPositionCount = {bombs}')
        for x, behind in (0, 0), (-.7, 3), (.4, 6):
            ship.mounts[kind].append(Mount(add(ship.spot(0, at), (x, .4, -behind)), 0, 'BothSide'))


PIECES = [main_gun, sub_gun, mini_gun, tubes, rockets, lance, anti_air, aircraft, air_wing]
