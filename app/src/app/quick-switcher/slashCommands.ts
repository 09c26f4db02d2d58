import { normalizeSearchText } from '@/shared/utils/searchUtils'
import { scoreCommandMatch } from './matching'
import type { Command } from './result'

/** The words after a slash, by the commands that they stand for. */
const names: Readonly<Record<string, string>> = {
  'new-project': 'new',
  'export-pdf': 'export',
  'toggle-theme': 'theme',
  '/help': 'help',
}

/** What somebody may do who typed a slash first; all of it until a word follows. Null for any other query. */
export function slashCommands(commands: readonly Command[], query: string): Command[] | null {
  const [, typed] = /^\s*\/(.*)$/.exec(query) ?? []
  if (typed === undefined) return null
  const word = normalizeSearchText(typed.trim())
  return Object.keys(names)
    .flatMap((id) => commands.find((command) => command.id === id) ?? [])
    .map((command) => {
      const name = names[command.id] ?? ''
      const score = scoreCommandMatch({ ...command, keywords: [name, ...(command.keywords ?? [])] }, word)
      return { command: { ...command, detail: `/${name}` }, score: name === word ? 101 : score }
    })
    .filter(({ score }) => !word || score > 0)
    .sort((a, b) => (word ? b.score - a.score : 0))
    .map(({ command }) => command)
}
