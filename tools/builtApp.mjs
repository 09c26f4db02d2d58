import { buildAll, ensureBrowser, ensurePackages, root } from './setup.mjs'

/** Builds the application, unless `--no-build` is given, for tools that look at it through modules of `app/`. */
export async function prepareBuiltApp() {
  ensurePackages()
  ensureBrowser()
  if (!process.argv.includes('--no-build')) buildAll()
  const { createServer } = await import('vite')
  const vite = await createServer({
    root: `${root}/app`,
    server: { middlewareMode: true, ws: false },
    appType: 'custom',
    logLevel: 'error',
  })
  return {
    load: (file) => vite.ssrLoadModule(file),
    /** What the command line names; everything when it names nothing. */
    wanted: process.argv.slice(2).filter((argument) => !argument.startsWith('--')),
  }
}
