import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const folder = fileURLToPath(new URL('../src/features/help/data/help-content/', import.meta.url))
const moduleName = /^virtual:help-index\/(en|de)$/

/** What lists say of each topic, by language: a topic itself loads when somebody opens it. */
export function helpIndex(): Plugin {
  return {
    name: 'help-index',
    resolveId: (name) => (moduleName.test(name) ? `\0${name}` : null),
    load(id) {
      const language = moduleName.exec(id.replace('\0', ''))?.[1]
      if (!language) return null
      const topics = readdirSync(folder + language).map((file) => {
        const path = `${folder}${language}/${file}`
        this.addWatchFile(path)
        const { sections, footer, ...summary } = JSON.parse(readFileSync(path, 'utf8'))
        return summary as { order: number; title: string }
      })
      topics.sort((a, b) => a.order - b.order || a.title.localeCompare(b.title, language))
      return `export default ${JSON.stringify(topics)}`
    },
  }
}
