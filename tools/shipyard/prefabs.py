"""The files of a ship: a prefab for its body, for each of its weapons and for its attachments, and their models."""
from shipyard import gltf
from shipyard.geometry import add

ROOT = 'Assets/InnerResources/'
MATERIALS = {False: ROOT + 'Materials/Ship.mat', True: ROOT + 'Materials/ShipLights.mat'}

# Cameras look at the first three mounts of a weapon.
LOOK_AT = {'WeaponMainGun': 'Gun', 'WeaponTorpedo': 'Torpedo', 'WeaponBomberPlane1': 'AirStrike',
           'WeaponMissile1': 'Missile', 'WeaponLaser1': 'Laser'}


class Files:
    def __init__(self, ship):
        self.ship, self.all = ship, []

    def drawn(self, name, part, model, is_active=True):
        """An object that shows the model; what glows is a child with a material of its own."""
        renderers = {}
        for glows, material in MATERIALS.items():
            if faces := [face for face in model.faces if bool(face.glows) == glows]:
                path = f'Models/Ships/{self.ship}/{part}{name}{"Lights" if glows else ""}.glb'
                self.all.append((path, gltf.glb(faces)))
                renderers[glows] = f'MeshRenderer {{ mesh = "{ROOT}{path}", materials = [ "{material}" ] }}'
        lights = block('Lights', [renderers[True]]) if True in renderers else []
        return block(name, ([] if is_active else ['active = false']) + [renderers[False]] + lights) if renderers else []

    def levels(self, part, near, far):
        # TODO(LodCollector): name the renderers of both levels, and leave "Far" active with its renderers off.
        return self.drawn('Near', part, near) + self.drawn('Far', part, far, is_active=False)

    def prefab(self, folder, name, lines):
        text = '\n'.join([f'# Made from content/ships/{self.ship}.ship', *block(name, lines), ''])
        self.all.append((f'Prefab/Ships/{folder}/{name}.prefab', text.encode()))


def block(name, lines):
    return [f'object "{name}" {{', *('    ' + line for line in lines), '}']


def position(at):
    return 'position = ({:.3f}, {:.3f}, {:.3f})'.format(*at)


def point(name, at, yaw=0):
    return f'object "{name}" {{ {position(at)}, euler = (0, {yaw}, 0) }}'


def numbered(name, places):
    return block(name, [point(number, at) for number, at in enumerate(places, 1)])


def look_at_points(ship):
    form = ship.hull
    lines = [point('ShipCenter', (0, form.freeboard, 0)), point('ShipHead', form.edge(form.length / 2, 0)),
             point('ShipStern', form.edge(-form.length / 2, 0))]
    for kind, name in LOOK_AT.items():
        lines += [point(f'{name}{number}', add(mount.at, (0, .3, 0))) for number, mount in enumerate(ship.mounts.get(kind, [])[:3], 1)]
    return block('LookAt', lines)


def body(made, near, far):
    # TODO(ShipConfig): on the root, with near.size, the extent of near.whole(), the parts' paths and all these points.
    # TODO(LodController): on the root.
    # TODO(ShipAnimationPlayer): on "Model".
    # TODO(WeaponLoader): on each mount, with its side.
    mounts = [line for kind, own in near.mounts.items()
              for line in block(kind, [point(number, mount.at, mount.yaw) for number, mount in enumerate(own, 1)])]
    points = [line for name, places in near.points.items() if name != 'AntiAir' for line in numbered(name, places)]
    model = made.levels('Body', near.body, far.body) + block('Weapons', mounts) + block('Attachments', [])
    made.prefab('Body', near.name, block('Model', model + block('Points', points + look_at_points(near))))


def weapon(made, kind, near, far):
    # TODO(WeaponControllerBase): the controller of the weapon's type on the root, with "Barrels" and its muzzles.
    barrels = [position(near.pivot), *made.levels(kind + 'Barrels', near.barrels, far.barrels), *numbered('Muzzles', near.muzzles)]
    made.prefab('Weapon', f'{made.ship}_{kind}', made.levels(kind, near.base, far.base) + block('Barrels', barrels))


def files(near, far):
    """(path, content) for all that the game loads of a ship."""
    made = Files(near.name)
    body(made, near, far)
    for kind in near.weapons:
        weapon(made, kind, near.weapons[kind], far.weapons[kind])
    # TODO(ShipMiscConfig): on the root of the boats and aircraft.
    made.prefab('Misc', f'{near.name}_Misc', made.levels('Misc', near.misc, far.misc))
    # TODO(ShipAntiAirGunConfig): on the root of these guns, with their muzzles.
    made.prefab('Misc', f'{near.name}_AntiAir', made.levels('AntiAir', near.anti_air, far.anti_air) + numbered('Muzzles', near.points['AntiAir']))
    if near.is_scenery:
        made.prefab('Scenery', near.name, made.drawn('Whole', '', near.whole()))
    return made.all
