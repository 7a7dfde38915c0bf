import * as v from 'valibot';
import { digest } from '../http/identify';
import { Refusal } from '../http/refusal';
import { anyone } from '../http/route';
import { text } from '../http/shapes';

export const curriculaRoutes = [
  anyone('GET /referentiels', {}, ({ content }) =>
    Object.fromEntries(Object.entries(content.curricula).map(([key, text]) => [key, { version: versionOf(text) }])),
  ),
  anyone('GET /referentiels/:key', {}, ({ content, params }) => {
    const published = Object.hasOwn(content.curricula, params.key) && content.curricula[params.key];
    if (!published) throw new Refusal("Ce document n'existe pas.", undefined, 404);
    return documentAnswer(published);
  }),
  anyone('GET /maternelle/catalogue', { query: { version: v.optional(text) } }, ({ content, query }) => {
    const catalogue = content.kindergarten;
    const isNewer = catalogue && query.version !== versionOf(catalogue);
    return isNewer ? documentAnswer(catalogue) : new Response(null, { status: 204 });
  }),
  anyone('GET /calendrier-scolaire', {}, ({ content }) => ({ annees: content.calendar })),
];

const documentAnswer = (published: string): Response =>
  new Response(published, {
    headers: { 'content-type': 'application/json; charset=utf-8', 'x-version': versionOf(published) },
  });

/** The application counts the version of its own copies in the same way. */
const versionOf = (text: string): string => digest(text.replaceAll('\r\n', '\n')).slice(0, 32);
