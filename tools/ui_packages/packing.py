"""What the program reads: a package's description as one file, and its pictures."""
import re
import subprocess
from concurrent.futures import ThreadPoolExecutor

from .files import Node, read, write


def pack(package, output, pictures):
    nodes = []
    for node, file in package.files.values():
        name = file.with_suffix({'.svg': '.png', '.sox': '.ogg'}.get(file.suffix, file.suffix)).name
        node.attributes['file'] = name
        if file.suffix == '.svg' and 'size' not in node.attributes:
            svg = read(file)
            node.attributes['size'] = ','.join(re.match(r'[\d.]+', svg.get(side) or svg.fail(f'has no {side}')).group() for side in ('width', 'height'))
        target = output / package.name / name
        is_recipe = file.suffix == '.sox'  # for make_sounds
        if not is_recipe and (not target.exists() or target.stat().st_mtime < file.stat().st_mtime):
            target.parent.mkdir(parents=True, exist_ok=True)
            pictures.append((file, target))
        nodes.append(node)
    root = Node('package', {'name': package.name, **package.root.attributes}, package.folder, 1)
    root.children = nodes + [component.root for component in package.components.values()]
    write(output / package.name / f'{package.name}.xml', root.text())  # beside its pictures, so that both get into one bundle


def convert(picture):
    file, target = picture
    if file.suffix == '.svg':  # twice as fine as a UI unit
        subprocess.run(['rsvg-convert', '--zoom', '2', '--output', target, file], check=True)
    else:
        target.write_bytes(file.read_bytes())


def pack_all(packages, theme, output):
    pictures = []
    for package in packages.values():
        pack(package, output, pictures)
    write(output / 'theme.xml', theme.text())
    write(output / 'PackageInfos.asset', 'ABPackageInfoList {\n    PackageInfos = [\n' + ''.join(
        f'        {{ PackageName = "{package.name}", PackageId = "{package.id}", DescName = "{package.name}/{package.name}.xml" }}\n'
        for package in packages.values()) + '    ]\n}\n')
    with ThreadPoolExecutor() as pool:
        list(pool.map(convert, pictures))
