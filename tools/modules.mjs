import { createServer } from 'vite'
import { programs } from './programs.mjs'
import { root } from './setup.mjs'

/** Answers a function that loads a module of the application or server by its path, as a build would read it. */
export async function loadModules() {
  const vite = await createServer({
    root: `${root}/app`,
    configFile: false,
    plugins: [programs()],
    resolve: { tsconfigPaths: true },
    optimizeDeps: { noDiscovery: true },
    server: { middlewareMode: true, ws: false, watch: null },
    appType: 'custom',
    logLevel: 'error',
  })
  return (path) => vite.ssrLoadModule(`${root}/${path}`)
}
