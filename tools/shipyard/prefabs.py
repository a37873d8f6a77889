"""The files of a ship: prefabs for its body, each of its weapons and its attachments, and their models."""
from shipyard import gltf, limbs
from shipyard.geometry import add, sub

ROOT = 'Assets/InnerResources/'
MATERIAL = ROOT + 'Materials/Ship.mat'
EFFECTS = ROOT + 'Prefab/Battle/Effects/ShipEffect/'

# The cameras target the first three mounts of a weapon.
LOOK_AT = {'WeaponMainGun': 'Gun', 'WeaponTorpedo': 'Torpedo', 'WeaponBomberPlane1': 'AirStrike',
           'WeaponMissile1': 'Missile', 'WeaponLaser1': 'Laser'}
LOOK_AT_ORDER = ('ShipCenter ShipHead ShipStern Gun1 Gun2 Gun3 Torpedo1 Torpedo2 Torpedo3 AirStrike1 AirStrike2 AirStrike3 '
                 'Missile1 Missile2 Laser1 Laser2').split()
BATTLE_EFFECTS = ROOT + 'Prefab/Battle/Effects/'
HIT_POINTS = 'LeftHit', 'RightHit', 'FrontHit', 'TopHit', 'MissingHit'


class Files:
    def __init__(self, ship):
        self.ship, self.all = ship.name, []
        self.painted = ship.colors.hull, ship.colors.house

    def drawn(self, name, part, model, skeleton=None, shadow=True):
        """Returns the lines of an object that shows the model."""
        if not model.faces:
            return []
        path = f'Models/Ships/{self.ship}/{part}{name}.glb'
        self.all.append((path, gltf.glb(model.faces, self.painted, skeleton)))
        renderer = 'SkinnedMeshRenderer' if skeleton else 'MeshRenderer'
        more = '' if shadow else ', castsShadows = false'
        return block(name, [f'{renderer} {{ mesh = "{ROOT}{path}", materials = [ "{MATERIAL}" ]{more} }}'])

    def levels(self, part, near, far):
        """At a distance only the body casts a shadow: each small part would need a draw call, for a pixel or two."""
        return self.drawn('Near', part, near) + self.drawn('Far', part, far, shadow=part == 'Body')

    def prefab(self, folder, name, lines):
        text = '\n'.join([f'# Made from content/ships/{self.ship}.ship', *block(name, lines), ''])
        self.all.append((f'Prefab/Ships/{folder}/{name}.prefab', text.encode()))


def block(name, lines):
    return [f'object "{name}" {{', *('    ' + line for line in lines), '}']


def position(at):
    return f'position = {vector(at)}'


def point(name, at, yaw=0, *components):
    return f'object "{name}" {{ {", ".join([position(at), f"euler = (0, {yaw}, 0)", *components])} }}'


def numbered(name, places):
    return block(name, [point(number, at) for number, at in enumerate(places, 1)])


def vector(at):
    return '({:.3f}, {:.3f}, {:.3f})'.format(*at)


def listed(items):
    return f'[ {", ".join(items)} ]'


def renderers(level, models):
    """`models` contains (path below the root, near, far)."""
    return [f'@{path}{("Near", "Far")[level]}' for path, *both in models if both[level].faces]


def lod_collector(*models):
    levels = (f'{{ MeshRenderers = {listed(renderers(level, models))} }}' for level in (0, 1))
    return f'LodCollector {{ LodLevelsCollector = {{ LodLevelCollectors = {listed(levels)} }} }}'


def paint_config(*models, more=()):
    """Returns a ShipPaintTillingConfig."""
    group = f'SharedMaterial = "{MATERIAL}", MeshRenderers = {listed([*renderers(0, models), *renderers(1, models), *more])}'
    return f'{{ TillingConfigList = [ (1, 1) ], MaterialList = [ {{ {group} }} ] }}'


def look_at_points(ship):
    form = ship.hull
    points = {'ShipCenter': (0, form.freeboard, 0), 'ShipHead': form.edge(form.length / 2, 0), 'ShipStern': form.edge(-form.length / 2, 0)}
    for kind, name in LOOK_AT.items():
        points |= {f'{name}{number}': add(mount.at, (0, .3, 0)) for number, mount in enumerate(ship.mounts.get(kind, [])[:3], 1)}
    return points


def ship_config(near, hull):
    """Returns the lines of the ship's ShipConfig."""
    def at(name):
        return [f'@ModelRoot/Model/Points/{name}/{number + 1}' for number in range(len(near.points[name]))]

    def damage(name, kind, sizes):
        effects = (f'{{ OnShipPoint = [ {place} ], EffectPrefabPath = "{EFFECTS}FX_Effect_{kind}_{size}.prefab" }}' for place, size in zip(at(name), sizes))
        return f'{{ EffectPrefabs = {listed(effects)} }}'

    def trail(name):
        return f'{{ HeadTrailList = [ {{ HeadTrailPrefabPath = "{ROOT}Prefab/Effect/Parts/{name}.prefab", HeadTrailPosition = @ModelRoot/{name} }} ] }}'

    def weapons(kind):
        root = f'@ModelRoot/Model/Weapons/{kind}'
        return (f'{{ WeaponType = {kind}, WeaponPrefabPath = "{ROOT}Prefab/Ships/Weapon/{near.name}_{kind}.prefab", RootNode = {root}, '
                f'WeaponPostions = {listed(f"{root}/{number + 1}" for number in range(len(near.mounts[kind])))} }}')

    least, most = near.whole().extent()
    own = look_at_points(near)
    look_at = (f'{{ PointType = {name}{f", Point = @ModelRoot/Model/Points/LookAt/{name}" if name in own else ""} }}' for name in LOOK_AT_ORDER)
    parts = f'{ROOT}Prefab/Ships/Misc/{near.name}'
    return [
        f'ShipSizeType = ShipSize{near.size}, ShipMeshSize = {vector(sub(most, least))}, ShipAnimationController = @ModelRoot/Model',
        *([f'CustomAnimConfig = "{ROOT}Prefab/Ships/Animation/Anim{near.moves}.asset"'] if near.moves else []),
        f'CameraLookAtPointList = {{ PointList = {listed(look_at)} }}',
        f'WeaponConfig = {{ ConfigList = {listed(map(weapons, near.mounts))} }}',
        *(f'{name}Points = {listed(map(vector, near.points[name]))}' for name in HIT_POINTS),
        *(f'special{name}PointsRoot = @ModelRoot/Model/Points/Special{name}' for name in ('Top', 'Middle', 'Low')),
        f'ShipPaintController = {{ ShipBodyPaintTillingConfig = {paint_config(hull, more=["@ModelRoot/Limbs"] if near.skeleton else [])} }}',
        'AttachmentConfig = {',
        f'    AttachmentRoot = @ModelRoot/Model/Attachments, FlagPoint = {at("Flag")[0]}, CustomizationFlagPoints = {listed(at("CustomFlag")[:3])}',
        f'    MiscPrefabPath = "{parts}_Misc.prefab", AntiAircraftPrefabPath = "{parts}_AntiAir.prefab"',
        '}',
        'EffectConfig = {',
        f'    DeathEffectPath = "{EFFECTS}FX_Effect_ShipDeath.prefab"',
        f'    FunnelSmokeConfig = {{ FunnelSmokePrefabPath = "{EFFECTS}FX_Effect_FunnelSmoke.prefab", FunnelPoints = {listed(at("Funnel"))} }}',
        f'    ShipHeadTrailConfig = {trail("BowWave")}',
        f'    ShipTrailWaveConfig = {trail("Wake")}',
        f'    OnShipFireEffects = {damage("Fire", "ShipFire", "LMS")}',
        f'    OnShipFloodingEffects = {damage("Flooding", "Flooding", "LS")}',
        '}']


def avatar(made, near):
    """Returns the limbs, and the clips that move them and sink the ship."""
    if not near.skeleton:
        return []
    folder = f'Prefab/Ships/Animation/{near.name}/'
    clips = limbs.clips(near)
    made.all += [(f'{folder}{name}.asset', text.encode()) for name, text in clips.items()]
    states = listed(f'{{ name = "{name}", clip = "{ROOT}{folder}{name}.asset" }}' for name in clips)
    ways = listed(['{ to = "Death", trigger = "Death", seconds = 0.2 }', '{ from = "Death", to = "Idle", trigger = "Revive", seconds = 1.5 }', '{ from = "Idle", to = "GetHit", trigger = "GetHit", seconds = 0.1 }',
                   '{ from = "GetHit", to = "Idle", seconds = 0.3 }'])
    made.all.append((f'{folder}Avatar.asset', f'AnimatorController {{ states = {states}, transitions = {ways} }}\n'.encode()))
    return [f'Animator {{ controller = "{ROOT}{folder}Avatar.asset" }}', *made.drawn('Limbs', '', near.limbs, near.skeleton)]


def body(made, near, far):
    """The game scales "ModelRoot", and the ship's clips rock "Model"."""
    mounts = [line for kind, own in near.mounts.items()
              for line in block(kind, [point(number, mount.at, mount.yaw, f'WeaponLoader {{ WeaponSide = {mount.side} }}')
                                       for number, mount in enumerate(own, 1)])]
    on_water = 'BowWave', 'Wake'
    points = [line for name, places in near.points.items() if name not in ('AntiAir', *on_water, *HIT_POINTS) for line in numbered(name, places)]
    points += block('LookAt', [point(name, at) for name, at in look_at_points(near).items()])
    model = ['NamedStatePlayer { }', 'ShipAnimationPlayer { Player = @ModelRoot/Model }', *made.levels('Body', near.body, far.body),
             *block('Weapons', mounts), *block('Attachments', []), *block('Points', points)]
    model_root = [*avatar(made, near), *block('Model', model), point('NameAnchor', (0, near.whole().extent()[1][1], 0)),
                  *(point(name, near.points[name][0]) for name in on_water)]
    hull = 'ModelRoot/Model/', near.body, far.body
    config = ['ShipConfig {', *('    ' + line for line in ship_config(near, hull)), '}']
    made.prefab('Body', near.name, ['LodController { }', lod_collector(hull), *config, *block('ModelRoot', model_root)])


def weapon(made, kind, near, far):
    exits = [f'object "{number}" {{ {position(at)}, euler = ({-near.elevation}, 0, 0) }}' for number, at in enumerate(near.muzzles, 1)]
    barrels = [position(near.pivot), *made.levels(kind + 'Barrels', near.barrels, far.barrels), *block('Muzzles', exits)]
    models = ('', near.base, far.base), ('Barrels/', near.barrels, far.barrels)
    muzzles = listed(f'@Barrels/Muzzles/{number + 1}' for number in range(len(exits)))
    gun = f'ShipPaintTillingConfig = {paint_config(*models)}, GunsRootNode = @Barrels, EffectMuzzles = {muzzles}, BulletSpawnPositions = {muzzles}'
    controller = f'{near.controller} {{ {near.settings}{", " + gun if exits else ""} }}'
    made.prefab('Weapon', f'{made.ship}_{kind}', [controller, lod_collector(*models), *made.levels(kind, near.base, far.base), *block('Barrels', barrels)])


def anti_air_guns(ship, models):
    """All guns fire at long range, and faster at short range. The rate of fire is limited to that of six guns."""
    count = len(ship.points['AntiAir'])
    muzzles = listed(f'@Muzzles/{number + 1}' for number in range(count))

    def group(reach, rate):
        return (f'{{ Range = {reach}, FireRate = {rate * min(1, 6 / max(count, 1)):.2f}, EmitPositions = {muzzles}, '
                f'AntiAirBulletEffect = "{BATTLE_EFFECTS}AntiAir/Tracer.prefab", AntiAirExplosionEffect = "{BATTLE_EFFECTS}AntiAir/Flak.prefab" }}')

    return f'ShipAntiAirGunConfig {{ ShipPaintTillingConfig = {paint_config(models)}, LongRangeAntiAirGun = {group(55, 2.5)}, ShortRangeAntiAirGun = {group(30, 4)} }}'


def files(near, far):
    """Returns (path, content) for all files of a ship."""
    made = Files(near)
    body(made, near, far)
    for kind in near.weapons:
        weapon(made, kind, near.weapons[kind], far.weapons[kind])
    misc, anti_air = ('', near.misc, far.misc), ('', near.anti_air, far.anti_air)
    made.prefab('Misc', f'{near.name}_Misc', [lod_collector(misc), f'ShipMiscConfig {{ ShipPaintTillingConfig = {paint_config(misc)} }}'] + made.levels('Misc', near.misc, far.misc))
    made.prefab('Misc', f'{near.name}_AntiAir', [lod_collector(anti_air), anti_air_guns(near, anti_air)] + made.levels('AntiAir', near.anti_air, far.anti_air) + numbered('Muzzles', near.points['AntiAir']))
    if near.is_scenery:
        made.prefab('Scenery', near.name, made.drawn('Whole', '', near.whole()))
    return made.all
