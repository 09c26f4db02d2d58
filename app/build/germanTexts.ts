import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin, Rolldown } from 'vite'
import { textsByKey } from '../src/i18n/lookup.ts'

type Chunks = Record<string, Rolldown.RenderedChunk>

const source = fileURLToPath(new URL('../src/', import.meta.url))
const folder = `${source}i18n/de/`
const loader = '@/i18n/germanTexts'
const laterImport = /\bimport\(\s*(["'])([./@][^"']+)\1\s*\)/g

/** The files with the German texts of modules that load later, by the module's path. */
export const germanFileOf = new Map<string, string>()

/** Reads the dictionaries, and answers which of their keys a piece of code may look up. */
function readGerman() {
  const files = readdirSync(folder).sort()
  const texts = textsByKey(
    Object.fromEntries(files.map((file) => [file, JSON.parse(readFileSync(folder + file, 'utf8'))])),
  )
  const namespaces = files.map((file) => file.replace('.json', '')).join('|')
  // A key as a whole, or how one begins: "status." of `status.${name}`, "cart.items" of "cart.items_one".
  const keyText = new RegExp(`["'\`]((?:${namespaces})\\.(?:[^"'\`$]|\\$(?!\\{))*)(\\$\\{)?`, 'g')
  const keysIn = (code: string): string[] =>
    [...code.matchAll(keyText)].flatMap(([, start = '', isOpen]) =>
      Object.keys(texts).filter(
        (key) =>
          key.startsWith(start) &&
          (isOpen || key.length === start.length || /[._]/.test(key[start.length] ?? '')),
      ),
    )
  return { texts, keysIn }
}

/**
 * Parts the German texts like the code, so that each page brings its own and the first visit stays light. What
 * belongs to a page is read from the code: nobody lists it.
 */
export function germanTexts(): Plugin {
  const { texts, keysIn } = readGerman()
  const files = new Map<string, string>()
  const keysOf = new Map<string, string[]>()

  /** Everything that loads together with a chunk. */
  const keysWith = (name: string, chunks: Chunks, seen = new Set<string>()): Set<string> => {
    const chunk = chunks[name]
    if (!chunk || seen.has(name)) return new Set()
    seen.add(name)
    const own = Object.entries(chunk.modules).flatMap(([id, { code }]) => {
      const keys = keysOf.get(id) ?? keysIn(code ?? '')
      keysOf.set(id, keys)
      return keys
    })
    return new Set([...own, ...chunk.imports.flatMap((other) => [...keysWith(other, chunks, seen)])])
  }
  const partFor = (keys: string[]): string => {
    if (!keys.length) return ''
    const content = JSON.stringify(Object.fromEntries(keys.sort().map((key) => [key, texts[key]])))
    const hash = createHash('sha256').update(content).digest('hex').slice(0, 8)
    files.set(`assets/de-${hash}.json`, content)
    return hash
  }

  return {
    name: 'german-texts',
    apply: 'build',
    enforce: 'post',
    async transform(code, id) {
      if (!id.startsWith(source) || id.startsWith(`${source}i18n/`) || !code.includes('import(')) return null
      const targets = new Map<string, string>()
      for (const [, , address = ''] of code.matchAll(laterImport)) {
        const target = await this.resolve(address, id)
        if (target?.id.startsWith(source)) targets.set(address, target.id)
      }
      const result = code.replace(laterImport, (call, _quote, address) => {
        const target = targets.get(address)
        return target ? `withTexts(${call}, ${JSON.stringify(`texts-of:${target}`)})` : call
      })
      return result === code ? null : { code: `import { withTexts } from '${loader}';${result}`, map: null }
    },
    renderChunk(code, _chunk, _options, { chunks }) {
      if (!code.includes('texts-of:')) return null
      const names = Object.keys(chunks)
      const start = keysWith(names.find((name) => chunks[name]?.isEntry) ?? '', chunks)
      const result = code.replace(/(["'`])texts-of:(.+?)\1/g, (_, _quote, root: string) => {
        if (root === 'start') return JSON.stringify(partFor([...start]))
        const name = names.find((name) => chunks[name]?.moduleIds.includes(root)) ?? ''
        const part = partFor([...keysWith(name, chunks)].filter((key) => !start.has(key)))
        if (part) germanFileOf.set(root, `assets/de-${part}.json`)
        return JSON.stringify(part)
      })
      return { code: result, map: null }
    },
    generateBundle() {
      for (const [fileName, content] of files) this.emitFile({ type: 'asset', fileName, source: content })
    },
  }
}
