// What runs in a thread or a process of its own is a file, also where the other modules run as they were written.
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, renameSync, writeFileSync } from 'node:fs'
import { basename, dirname, join, relative, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build } from 'vite'

const mark = '?program'
const folder = fileURLToPath(new URL('../node_modules/.cache/programs', import.meta.url))

/** Builds a program into one file, which is named after what it holds. */
async function buildAlone(source) {
  const built = await build({
    configFile: false,
    logLevel: 'error',
    root: dirname(source),
    build: {
      ssr: source,
      write: false,
      target: 'node20',
      rolldownOptions: { output: { codeSplitting: false } },
    },
  })
  const [{ code }] = built.output
  const file = join(folder, `${createHash('sha256').update(code).digest('hex')}.mjs`)
  if (existsSync(file)) return file
  mkdirSync(folder, { recursive: true })
  const unfinished = `${file}.${process.pid}` // Another run may look for it at this moment.
  writeFileSync(unfinished, code)
  renameSync(unfinished, file)
  return file
}

const nameOf = (source) => `programs/${basename(source, '.ts')}.js`

/** A plugin for Vite: `import file from './feedThread?program'` answers the path of the built program. */
export function programs() {
  let isBuild = false
  return {
    name: 'programs',
    enforce: 'pre',
    configResolved({ command }) {
      isBuild = command === 'build'
    },
    resolveId: (id, importer = '') =>
      id.endsWith(mark) ? `${resolve(dirname(importer), id.slice(0, -mark.length))}.ts${mark}` : undefined,
    async load(id) {
      if (!id.endsWith(mark)) return undefined
      const source = id.slice(0, -mark.length)
      if (!isBuild) return `export default ${JSON.stringify(await buildAlone(source))}`
      this.emitFile({ type: 'chunk', id: source, fileName: nameOf(source) })
      return `import { fileURLToPath } from 'node:url'
export default fileURLToPath(new URL('program:${nameOf(source)}', import.meta.url))`
    },
    /** Only now it is known in which folder the importing file will lie. */
    renderChunk: (code, { fileName }) =>
      code.replaceAll(/program:(programs\/\w+\.js)/g, (_, file) => relative(dirname(fileName), file)),
  }
}
