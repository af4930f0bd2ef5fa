/**
 * A module that passes on what others export, like the list of the app's icons, would load all of them as soon as one is
 * used. With this each is loaded when it is first used itself, as the bundler does with what a module imports.
 */
module.exports = ({ template, types: t }) => {
  const markAsModule = template.statement(`
    Object.defineProperty(exports, '__esModule', { value: true });
  `);
  const passOnNamed = template.statements(`
    var GETTERS = NAMED;
    Object.keys(GETTERS).forEach(function (name) {
      Object.defineProperty(exports, name, { enumerable: true, get: GETTERS[name] });
    });
  `);
  // What the module exports itself goes first, as the language has it.
  const passOnAll = template.statement(`
    Object.keys(ALL).forEach(function (name) {
      if (name === 'default' || OWN.includes(name) || name in exports) return;
      Object.defineProperty(exports, name, { enumerable: true, get: function () { return ALL[name]; } });
    });
  `);

  const isOwnExport = (node) => t.isExportNamedDeclaration(node) && !node.source;
  /** By the name inside the module and the one outside. */
  const namesOf = ({ declaration, specifiers }) =>
    declaration
      ? Object.keys(t.getBindingIdentifiers(declaration, false, true)).map((name) => [name, name])
      : specifiers.map(({ local, exported }) => [local.name, exported.name]);

  function refuseChangedExports(program, names) {
    for (const [name] of names) {
      const { kind, constantViolations: changes = [] } = program.scope.getBinding(name) ?? {};
      // A function that replaces itself goes on working under its old name.
      if (kind !== 'hoisted' && changes.some((change) => change.getFunctionParent()))
        throw program.buildCodeFrameError(
          `"${name}" changes after it was exported: see EXPO_UNSTABLE_LIVE_BINDINGS in metro.config.js.`,
        );
    }
  }

  function rewrite(program) {
    const imports = [];
    const getters = [];
    const all = [];
    // With its place in the file, by which the bundler tells an import from a plain `require`.
    const importAs = (name, { source, loc }, specifierFor) => {
      const local = program.scope.generateUidIdentifier(name);
      imports.push({ ...t.importDeclaration([specifierFor(local)], t.cloneNode(source)), loc });
      return local;
    };
    const passOn = ({ exported }, value) =>
      getters.push(
        t.objectProperty(t.stringLiteral(exported.name), t.arrowFunctionExpression([], value)),
      );
    const isImported = ({ local }) => program.scope.getBinding(local?.name)?.kind === 'module';

    for (const statement of program.get('body')) {
      const { node } = statement;
      if (!statement.isExportDeclaration() || node.exportKind === 'type') continue;
      if (statement.isExportAllDeclaration()) {
        all.push(importAs('all', node, t.importNamespaceSpecifier));
        statement.remove();
      } else if (node.source) {
        for (const specifier of node.specifiers) {
          const importSpecifier = (local) =>
            t.isExportNamespaceSpecifier(specifier)
              ? t.importNamespaceSpecifier(local)
              : t.importSpecifier(local, specifier.local);
          passOn(specifier, importAs(specifier.exported.name, node, importSpecifier));
        }
        statement.remove();
      } else if (node.specifiers?.some(isImported)) {
        for (const specifier of node.specifiers.filter(isImported))
          passOn(specifier, t.cloneNode(specifier.local));
        node.specifiers = node.specifiers.filter((specifier) => !isImported(specifier));
        if (node.specifiers.length === 0) statement.remove();
      }
    }
    const own = program.node.body.filter(isOwnExport).flatMap(namesOf);
    refuseChangedExports(program, own);
    if (getters.length + all.length === 0) return;

    const OWN = t.arrayExpression(own.map(([, name]) => t.stringLiteral(name)));
    const GETTERS = program.scope.generateUidIdentifier('getters');
    program.unshiftContainer('body', [
      ...imports,
      markAsModule(),
      ...(getters.length > 0 ? passOnNamed({ GETTERS, NAMED: t.objectExpression(getters) }) : []),
      ...all.map((ALL) => passOnAll({ ALL, OWN })),
    ]);
  }

  return { visitor: { Program: { exit: rewrite } } };
};
