import { digest } from '../http/identify';
import { Refusal } from '../http/refusal';
import { anyone } from '../http/route';

export const curriculaRoutes = [
  anyone('GET /referentiels', {}, ({ content }) =>
    Object.fromEntries(Object.entries(content.curricula).map(([key, text]) => [key, { version: versionOf(text) }])),
  ),
  anyone('GET /referentiels/:key', {}, ({ content, params }) => {
    const text = Object.hasOwn(content.curricula, params.key) && content.curricula[params.key];
    if (!text) throw new Refusal("Ce document n'existe pas.", undefined, 404);
    const headers = { 'content-type': 'application/json; charset=utf-8', 'x-version': versionOf(text) };
    return new Response(text, { headers });
  }),
  anyone('GET /calendrier-scolaire', {}, ({ content }) => ({ annees: content.calendar })),
];

/** The application counts the version of its own copies in the same way. */
const versionOf = (text: string): string => digest(text.replaceAll('\r\n', '\n')).slice(0, 32);
