// oxlint rules: what comes from outside has a measure, finds in a table only what was put there, and is put in as it stands.
import path from 'node:path';

/** From the project's root on, whatever the folder above is called. */
const placeOf = ({ filename }) => path.relative(process.cwd(), filename).replaceAll('\\', '/');

const unmeasured = new Set(['string', 'number', 'integer', 'array', 'record', 'unknown', 'any', 'looseObject']);

const measured = {
  create: (context) =>
    /^backend\/(?!http\/shapes\.ts|.*\.test\.ts)/.test(placeOf(context))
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
    /^(src|backend)\/(?!.*\.test\.)/.test(placeOf(context))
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

/** In a replacement `$&` and `$'` stand for what was found and what follows it, also where a text from outside has them. */
const replacement = {
  create: (context) =>
    /\.test\./.test(context.filename)
      ? {}
      : {
          CallExpression({ callee, arguments: [, given] }) {
            if (!given || !['replace', 'replaceAll'].includes(callee.property?.name)) return;
            if (!['Literal', 'ArrowFunctionExpression'].includes(given.type) && !isOwnName(given, context))
              context.report({ node: given, message: 'Give a function: `() => text` puts the text in as it stands.' });
          },
        },
};

/** A text or a function that this file gives its name. */
const isOwnName = ({ type, name }, { sourceCode }) =>
  type === 'Identifier' &&
  new RegExp(String.raw`\b(const ${name} = (['(]|\w+ =>)|function ${name}\()`).test(sourceCode.getText());

export default { meta: { name: 'outside' }, rules: { measured, keys, replacement } };
