/**
 * Crash reports take ten names out of a list that also describes seven hundred measurements, in a quarter of a megabyte
 * that nothing reads.
 */
const DESCRIPTIONS = ['ATTRIBUTE_METADATA', 'ATTRIBUTE_TYPE'];

module.exports = ({ types: t }) => ({
  visitor: {
    Program(program) {
      const emptied = DESCRIPTIONS.filter((name) => {
        const specifier = program.node.body
          .flatMap(({ specifiers = [] }) => specifiers)
          .find(({ exported }) => exported?.name === name);
        const { path } = program.scope.getBinding(specifier?.local.name) ?? {};
        if (!path?.get('init').isObjectExpression()) return false;
        path.node.init = t.objectExpression([]);
        return true;
      });
      if (emptied.length < DESCRIPTIONS.length)
        throw program.buildCodeFrameError(
          'The descriptions of measurements are kept in another way now.',
        );
    },
  },
});
