import { createServer } from 'vite';

/** Serves the sources as they are: a page at `url` can import any module by its path, `/src/…`. */
export async function startModuleServer() {
  const server = await createServer({
    logLevel: 'error',
    server: { port: 0, host: '127.0.0.1', hmr: false, watch: null },
    optimizeDeps: { noDiscovery: true },
  });
  await server.listen();
  // any file but the application's own page, which would start it
  return { url: `${server.resolvedUrls!.local[0]}icon.svg`, stop: () => server.close() };
}
