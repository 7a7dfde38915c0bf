import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vite';
import { dictionaryParts } from '../../scripts/dictionaryParts.mjs';
import application from '../../vite.config';

/** The application with a way to open any of its screens, for `silentNetwork.test.ts` alone. */
export default defineConfig({
  define: application.define ?? {},
  resolve: application.resolve ?? {},
  plugins: [dictionaryParts],

  root: fileURLToPath(new URL('../..', import.meta.url)),
  worker: { format: 'es' },
  build: {
    target: 'chrome111',
    assetsInlineLimit: 0,
    rolldownOptions: { input: fileURLToPath(new URL('index.html', import.meta.url)) },
  },
});
