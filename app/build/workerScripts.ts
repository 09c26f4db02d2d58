import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

const tools = new URL('../src/data/pdf-tools/tools/', import.meta.url)
/** Tools that turn files of other kinds into PDFs or back have a script of their own name. */
const converters = readdirSync(tools)
  .filter((file) => /\bconverter\(|\bprepare\b/.test(readFileSync(new URL(file, tools), 'utf8')))
  .map((file) => file.replace(/\.ts$/, ''))
const names = [
  'add-attachments',
  'edit-attachments',
  'extract-attachments',
  'compress',
  'linearize',
  ...converters,
  'table-of-contents-v2',
]

/**
 * The scripts in "/workers/" are one line each: all start the same worker, which knows by their names what is asked of
 * it. As entries of their own they would bring its engines into the first visit.
 */
export function workerScripts(): Plugin {
  return {
    name: 'worker-scripts',
    apply: 'build',
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const worker = Object.keys(bundle).find((name) => /^assets\/pdfTools\.worker-[\w-]+\.js$/.test(name))
        if (!worker) this.error('The worker of the PDF tools was not built')
        for (const name of names) {
          this.emitFile({
            type: 'asset',
            fileName: `workers/${name}.worker.js`,
            source: `import '/${worker}'\n`,
          })
        }
      },
    },
  }
}
