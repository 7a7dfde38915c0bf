import { defineConfig } from 'vite';

/** Built for the browser tests alone. */
export default defineConfig({
  base: './',
  publicDir: '../public',
  build: { target: 'chrome111', assetsInlineLimit: 0, emptyOutDir: true },
});
