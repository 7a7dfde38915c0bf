// oxlint rules: what comes from outside has a measure, and finds in a table only what was put there.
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

/** A text from outside may be `constructor` or `toString`, which every object has. */
const keys = {
  create: (context) =>
    /\/(src|backend)\/(?!.*\.test\.)/.test(context.filename.replaceAll('\\', '/'))
      ? {
          MemberExpression({ computed, property }) {
            if (computed && property.type === 'TSAsExpression')
              context.report({ node: property, message: 'Read it by `valueAt`, which believes nothing of a text.' });
          },
          VariableDeclarator({ id, init }) {
            if (!id.typeAnnotation || init?.type !== 'ObjectExpression' || init.properties.length === 0) return;
            const type = context.sourceCode.getText(id.typeAnnotation);
            if (/^:\s*(Readonly<|Partial<)*Record<string, (?!unknown>)/.test(type))
              context.report({
                node: id,
                message: 'Leave the type of this table to the compiler (or to `satisfies`), and read it by `valueAt`.',
              });
          },
        }
      : {},
};

export default { meta: { name: 'outside' }, rules: { measured, keys } };
