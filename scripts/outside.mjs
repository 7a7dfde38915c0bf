// oxlint rules: what comes from outside has a measure.
const unmeasured = new Set(['string', 'number', 'integer', 'array', 'record', 'unknown', 'any', 'looseObject']);

const measured = {
  create: (context) =>
    /\/backend\/(?!http\/shapes\.ts|.*\.test\.ts)/.test(context.filename.replaceAll('\\', '/'))
      ? {
          MemberExpression(node) {
            if (node.object.name === 'v' && unmeasured.has(node.property.name))
              context.report({ node, message: 'backend/http/shapes.ts has the same with a measure.' });
          },
        }
      : {},
};

export default { meta: { name: 'outside' }, rules: { measured } };
