import type { Translate } from '@/i18n'
import type { HelpCategory } from './data/topicMeta'

const words: Readonly<Record<HelpCategory, readonly [title: string, text: string]>> = {
  'getting-started': ['Getting Started', 'The first project, working without a network'],
  projects: ['Projects', 'Gear list, what comes on it by itself, many rows at once'],
  equipment: ['Equipment', 'Who brings what'],
  collaboration: ['Collaboration', 'Sharing, comments, edits at the same time'],
  tools: ['Tools', 'Power, lenses, frame lines, PDF'],
  commerce: ['Commerce', 'Quotes, invoices, bank, contracts'],
  reference: ['Reference', 'Glossary, short answers, error codes'],
  settings: ['Settings', 'Backups, and your data on a new device'],
}
const wordsOf = (id: string) => (Object.hasOwn(words, id) ? words[id as HelpCategory] : undefined)

/** A category without words is called by its id. */
export const categoryTitle = (t: Translate, id: string): string =>
  t(`help.categories.${id}`, wordsOf(id)?.[0] ?? id)

export const categoryText = (t: Translate, id: string): string =>
  t(`help.categoriesDesc.${id}`, wordsOf(id)?.[1] ?? `Help topics relating to ${categoryTitle(t, id)}.`)
