/*
 * Provides a virtual module for each pairing of help or tour with English or German, whose default
 * export is a sorted list of short records. `load` takes kind and language from the module's name,
 * reads that folder and lets `summaryOf` remove the bulky fields.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const help = fileURLToPath(new URL('../src/features/help/', import.meta.url))
const folders: Record<string, string> = {
  'help/en': 'data/help-content/en/',
  'help/de': 'data/help-content/de/',
  'tour/en': 'walkthroughs/',
  'tour/de': 'walkthroughs/de/',
}
const moduleName = /^virtual:(help|tour)-index\/(en|de)$/

/**
 * A tour keeps one entry for each step, so its length and every `only` survive: a step without
 * `only` is written as `{}`.
 */
const summaryOf = {
  help: ({ questions, words, sections, footer, ...summary }: Record<string, unknown>) => summary,
  tour: ({ steps, ...summary }: Record<string, unknown>) => ({
    ...summary,
    steps: (steps as { only?: string }[]).map(({ only }) => ({ only })),
  }),
}

/** What lists say of each topic and tour, by language: they themselves load when somebody opens them. */
export function helpIndex(): Plugin {
  return {
    name: 'help-index',
    resolveId: (name) => (moduleName.test(name) ? `\0${name}` : null),
    load(id) {
      // The pattern is anchored at the start, so the null character must go first.
      const [, kind, language] = moduleName.exec(id.replace('\0', '')) ?? []
      if (!kind || !language) return null
      const folder = help + folders[`${kind}/${language}`]
      const files = readdirSync(folder).filter((file) => file.endsWith('.json'))
      const entries = files.map((file) => {
        // Registers the file, so that editing it makes the module load again.
        this.addWatchFile(folder + file)
        const record = JSON.parse(readFileSync(folder + file, 'utf8')) as Record<string, unknown>
        return summaryOf[kind as keyof typeof summaryOf](record) as { order?: number; title: string }
      })
      // A record without `order` counts as 0 and comes before 1; equal ones follow their titles by
      // the rules of the language.
      entries.sort((a, b) => (a.order ?? 0) - (b.order ?? 0) || a.title.localeCompare(b.title, language))
      return `export default ${JSON.stringify(entries)}`
    },
  }
}
