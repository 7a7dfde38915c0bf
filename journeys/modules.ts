import { createServer, type Plugin } from 'vite';

/** Serves the sources as they are: the empty page at `url` can import any module by its path, `/src/…`. */
export async function startModuleServer() {
  const server = await createServer({
    logLevel: 'error',
    server: { port: 0, host: '127.0.0.1', hmr: false, watch: null },
    optimizeDeps: { noDiscovery: true },
    plugins: [emptyPage],
  });
  await server.listen();
  return { url: `${server.resolvedUrls!.local[0]}empty`, stop: () => server.close() };
}

const emptyPage: Plugin = {
  name: 'empty-page',
  configureServer(server) {
    server.middlewares.use('/empty', (_request, response) => {
      response.setHeader('content-type', 'text/html').end('<!doctype html><link rel="icon" href="data:" />');
    });
  },
};
