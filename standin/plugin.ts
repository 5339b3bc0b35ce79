import type { IncomingMessage, ServerResponse } from 'node:http'
import { createServer, type Plugin, type ViteDevServer } from 'vite'

type Handler = (request: IncomingMessage, response: ServerResponse) => Promise<void>

/** Serves the stand-in back end below /standin/, in development and in the preview of a build alike. */
export function standIn(): Plugin {
  const mount =
    (load: () => Promise<ViteDevServer>) => (request: IncomingMessage, response: ServerResponse) => {
      void load()
        .then(server => server.ssrLoadModule('/standin/server.ts') as Promise<{ handle: Handler }>)
        .then(module => module.handle(request, response))
        .catch((error: Error) => response.writeHead(500).end(error.stack))
    }
  return {
    name: 'stand-in',
    configureServer(server) {
      server.middlewares.use(
        '/standin',
        mount(async () => server),
      )
      server.httpServer?.once('listening', () =>
        console.log(
          '\n  演示账号  admin / admin123 （管理员），sales / sales123 （销售顾问）\n  同一网络的手机要打开它：npm start -- --host\n',
        ),
      )
    },
    configurePreviewServer(server) {
      // Only loads the stand-in's modules; it serves and watches nothing.
      let loader: Promise<ViteDevServer> | undefined
      const options = { middlewareMode: true, hmr: false, ws: false as const, watch: null }
      server.middlewares.use(
        '/standin',
        mount(
          () =>
            (loader ??= createServer({
              server: options,
              appType: 'custom',
              optimizeDeps: { noDiscovery: true },
            })),
        ),
      )
      server.httpServer.once('close', () => void loader?.then(it => it.close()))
    },
  }
}
