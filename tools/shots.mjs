// Pictures every screen into shots/, named screen-size-theme-language. Give names to picture only those screens.
import { mkdirSync, rmSync } from 'node:fs'
import { buildAll, ensureBrowser, ensurePackages, root } from './setup.mjs'

ensurePackages()
ensureBrowser()
if (!process.argv.includes('--no-build')) buildAll()
const wanted = process.argv.slice(2).filter((argument) => !argument.startsWith('--'))
const { createServer } = await import('vite')
const vite = await createServer({
  root: `${root}/app`,
  server: { middlewareMode: true, ws: false },
  appType: 'custom',
  logLevel: 'error',
})
const { takePictures } = await vite.ssrLoadModule('/e2e/support/pictures.ts')
const folder = `${root}/shots`
if (!wanted.length) rmSync(folder, { recursive: true, force: true })
mkdirSync(folder, { recursive: true })
console.log(`${await takePictures(folder, wanted)} pictures in shots/`)
await vite.close()
process.exit(0)
