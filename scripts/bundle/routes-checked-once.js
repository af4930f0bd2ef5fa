/**
 * The router checks its whole configuration, over a hundred screens, each time that it makes or reads an address: four
 * times to draw the row of tabs, and at each press that opens a screen. It never changes: this checks it once.
 */
const CHECK = 'validatePathConfig';

module.exports = ({ template }) => ({
  visitor: {
    Program(program) {
      const check = program
        .get('body')
        .find((part) => part.isFunctionDeclaration() && part.node.id.name === CHECK);
      if (!check) throw program.buildCodeFrameError(`The router has no ${CHECK} here any more.`);
      program.unshiftContainer('body', template.ast('const checked = new WeakSet();'));
      check.get('body').unshiftContainer(
        'body',
        template.ast(`
          if (config?.screens) {
            if (checked.has(config.screens)) return;
            checked.add(config.screens);
          }
        `),
      );
    },
  },
});
