"""Generates the C++ classes of the components."""
import re

from .files import write
from .vocabulary import CHILDREN, GROUPS, KINDS, RESERVED


def identifier(name):
    return re.fullmatch(r'\w+', name, re.ASCII) is not None


def members(component):
    """Returns (type, name, how to find it) in the order of the file."""
    found = []

    def walk(parent):
        for node in parent.children:
            name = node.get('name')
            if identifier(name) and component.named.get(name) is node:
                if node.tag == 'controller':
                    found.append((f'ui::Pages<Page_{name}, {len(component.controllers[name])}>', name, 'GetController'))
                elif node.tag == 'transition':
                    found.append(('ui::Transition', name, 'GetTransition'))
                elif node.tag in GROUPS:
                    found.append(('ui::Group', name, 'GetChildGroup'))
                elif node.tag in CHILDREN:
                    kind = CHILDREN[node.tag][0]
                    used = None if kind else component.types[node.get('type')]
                    found.append((f'ui::{kind}' if kind else used.qualified(component.package), name, 'GetChild'))
            if node.tag in GROUPS:
                walk(node)

    walk(component.root)
    return found


def enumerator(page):
    name = re.sub(r'\W', '_', page, flags=re.ASCII)
    return '_' + name if name[0].isdigit() else name + '_' if name in RESERVED else name


def header_of(component):
    return component.root.get('code') or f'ui/{component.package.namespace}/{component.class_name()}.h'


def made_name(component):
    return component.class_name() + ('_Layout' if component.root.get('code') else '')


def includes(headers):
    return ''.join(f'#include "{header}"\n' for header in sorted(set(headers)))


def header(component):
    """Includes everything that the members need. They are also declared, because handwritten classes may share a
    header."""
    package, name = component.package, component.class_name()
    fields = members(component)
    used = [component.types[component.named[field].get('type')] for _, field, _ in fields if component.named[field].tag == 'use']
    declared = ''.join(f'namespace {space} {{ class {short}; }}\n'
                       for space, short in sorted({(one.package.namespace, one.class_name()) for one in [component, *used]}))
    pages = ''.join(f'    enum class Page_{controller} {{ {", ".join(map(enumerator, pages))} }};\n'
                    for controller, pages in component.controllers.items() if identifier(controller))
    lines = ''.join(f'    {kind} m_{field};\n' if find == 'GetController' else f'    {kind}* m_{field} = nullptr;\n'
                    for kind, field, find in fields)
    return f'''// Made from {component.root.file}
#pragma once

{declared}
{includes(['engine/ui/children.h', *map(header_of, used)])}
namespace {package.namespace} {{

class {made_name(component)} : public ui::{KINDS[component.root.get('kind')]} {{
public:
    static constexpr char kUrl[] = "{component.url()}";
    static {name}* CreateInstance();  // its package is loaded
    static void CreateInstanceFromAB(Callback<void({name}*)> onCreated);  // loads it first

{pages}
{lines}
protected:
    void BindMembers() override;
}};

}}  // namespace {package.namespace}
'''


def source(package, components):
    bodies, binds = '', ''
    for component in components:
        name, made = component.class_name(), made_name(component)
        lines = ''.join(
            f'    Bind(m_{field}, "{field}");\n' if find == 'GetChild' else f'    m_{field} = {find}("{field}");\n'
            for _, field, find in members(component))
        bodies += f'''
{name}* {made}::CreateInstance() {{ return ui::CreateAs<{name}>(kUrl); }}

void {made}::CreateInstanceFromAB(Callback<void({name}*)> onCreated) {{
    ui::CreateLaterAs<{name}>("{package.name}", kUrl, onCreated);
}}

void {made}::BindMembers() {{
{lines}    {KINDS[component.root.get('kind')]}::BindMembers();
}}
'''
        binds += f'    packages.Bind<{name}>({name}::kUrl);\n'
    return f'''// Made from {package.folder / components[0].folder}
{includes(['base/gathered.h', 'engine/ui/packages.h', *map(header_of, components)])}
namespace {package.namespace} {{
{bodies}
GATHERED(ui::Packages& packages) {{
{binds}}}

}}  // namespace {package.namespace}
'''


def write_package(package, output):
    """Writes one source file for each folder, so that changing a layout only recompiles the layouts of its feature."""
    texts, folders = {}, {}
    for component in package.components.values():
        texts[output / (made_name(component) + '.h')] = header(component)
        folders.setdefault(component.folder, []).append(component)
    for folder, components in folders.items():
        texts[output / folder / 'components.cpp'] = source(package, components)
    for file, text in texts.items():
        write(file, text)
    return texts.keys()


def write_all(packages, output):
    written = set()
    for package in packages.values():
        written |= write_package(package, output / package.namespace)
    for old in set(output.rglob('*.*')) - written:
        old.unlink()
