"""Reads XML files into nodes with their file and line, and writes the generated files."""
from xml.parsers import expat
from xml.sax.saxutils import quoteattr


class Problem(Exception):
    pass


class Node:
    def __init__(self, tag, attributes, file, line):
        self.tag, self.attributes, self.file, self.line, self.children = tag, attributes, file, line, []

    def get(self, name):
        return self.attributes.get(name, '')

    def fail(self, text):
        raise Problem(f'{self.file}:{self.line}: <{self.tag}> {text}')

    def text(self, indent=''):
        start = indent + '<' + ''.join([self.tag] + [f' {name}={quoteattr(value)}' for name, value in self.attributes.items()])
        if not self.children:
            return start + '/>\n'
        return start + '>\n' + ''.join(child.text(indent + ' ') for child in self.children) + f'{indent}</{self.tag}>\n'


def read(file):
    stack = [Node('', {}, file, 0)]
    parser = expat.ParserCreate()

    def start(tag, attributes):
        stack[-1].children.append(Node(tag, attributes, file, parser.CurrentLineNumber))
        stack.append(stack[-1].children[-1])

    parser.StartElementHandler = start
    parser.EndElementHandler = lambda tag: stack.pop()
    try:
        parser.Parse(file.read_bytes(), True)
    except expat.ExpatError as error:
        raise Problem(f'{file}:{error.lineno}: {expat.errors.messages[error.code]}')
    return stack[0].children[0]


def write(path, text):
    if not path.exists() or path.read_text() != text:  # avoids compiling unchanged files again
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(text)


def all_or_problems(function, items):
    """Collects the problems of all items, instead of stopping at the first one."""
    results, problems = [], []
    for item in items:
        try:
            results.append(function(item))
        except Problem as problem:
            problems.append(str(problem))
    if problems:
        raise Problem('\n'.join(problems))
    return results
