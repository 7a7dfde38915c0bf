import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';

/** Built for the browser tests alone. */
export default defineConfig({
  plugins: [react()],
  base: './',
  publicDir: '../public',
  build: { target: 'chrome111', assetsInlineLimit: 0, emptyOutDir: true },
});
