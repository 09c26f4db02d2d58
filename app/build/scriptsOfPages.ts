import type { Plugin, Rolldown } from 'vite'

type Chunks = Record<string, Rolldown.RenderedChunk>

/** All scripts that a script needs, however deep. */
function needsOf(name: string, chunks: Chunks, found = new Set<string>()): Set<string> {
  for (const other of chunks[name]?.imports ?? []) {
    if (!found.has(other)) needsOf(other, chunks, found.add(other))
  }
  return found
}

/**
 * Whatever loads by itself names all its scripts, so that they come at once and not one after the other. Otherwise the
 * first script would have to name those of every page.
 */
export function scriptsOfPages(): Plugin {
  return {
    name: 'scripts-of-pages',
    apply: 'build',
    enforce: 'post',
    renderChunk(code, chunk, _options, { chunks }) {
      if (!chunk.isDynamicEntry) return null
      const entry = Object.keys(chunks).find((name) => chunks[name]?.isEntry) ?? ''
      const known = new Set([entry, chunk.fileName, ...chunk.imports, ...needsOf(entry, chunks)])
      // The build drops scripts that would hold nothing but styles.
      const isScript = (name: string) => chunks[name]?.moduleIds.some((id) => !/\.css(\?|$)/.test(id))
      const others = [...needsOf(chunk.fileName, chunks)].filter((name) => !known.has(name) && isScript(name))
      const lines = others.map((name) => `import"./${name.replace('assets/', '')}";`)
      // Last, so that nothing runs in another order.
      return lines.length ? { code: `${code}\n${lines.join('')}`, map: null } : null
    },
  }
}
