import type { IncomingMessage, ServerResponse } from 'node:http'
import { createServer, type Plugin, type ViteDevServer } from 'vite'

type Handler = (request: IncomingMessage, response: ServerResponse) => Promise<void>

/** Creates a handler that loads `server.ts` for each request, so that changes take effect immediately. */
const createMiddleware =
  (getServer: () => Promise<ViteDevServer>) => (request: IncomingMessage, response: ServerResponse) => {
    void getServer()
      .then(server => server.ssrLoadModule('/standin/server.ts') as Promise<{ handleRequest: Handler }>)
      .then(module => module.handleRequest(request, response))
      .catch((error: Error) => response.writeHead(500).end(error.stack))
  }

/** Serves the stand-in back end at /standin/, both in development and in the preview of a build. */
export function standIn(): Plugin {
  return {
    name: 'stand-in',
    /** Adds the stand-in back end to the development server, and prints the sample accounts. */
    configureServer(server) {
      server.middlewares.use(
        '/standin',
        createMiddleware(async () => server),
      )
      server.httpServer?.once('listening', () =>
        console.log(
          '\n  演示账号  admin / admin123 （管理员），sales / sales123 （销售顾问）\n  同一网络的手机要打开它：npm start -- --host\n',
        ),
      )
    },
    /**
     * Adds the stand-in back end to the preview of a build. The preview can't load TypeScript modules, so a second server
     * loads them. It serves and watches no files.
     */
    configurePreviewServer(server) {
      let moduleServer: Promise<ViteDevServer> | undefined
      const getModuleServer = () => {
        moduleServer ??= createServer({
          server: { middlewareMode: true, hmr: false, ws: false, watch: null },
          appType: 'custom',
          optimizeDeps: { noDiscovery: true },
        })
        return moduleServer
      }
      server.middlewares.use('/standin', createMiddleware(getModuleServer))
      server.httpServer.once('close', () => void moduleServer?.then(server => server.close()))
    },
  }
}
