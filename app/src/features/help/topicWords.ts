/*
 * Gives help categories their title and short text. The English words here are the fallbacks
 * handed to the translation.
 */
import type { Translate } from '@/i18n'
import type { HelpCategory } from './data/topicMeta'

const words: Readonly<Record<HelpCategory, readonly [title: string, text: string]>> = {
  'getting-started': ['Getting Started', 'The first project, working without a network'],
  projects: ['Projects', 'Days, gear list, call sheets, papers'],
  equipment: ['Equipment', 'Own gear, rental houses, damage, customs'],
  collaboration: ['Collaboration', 'Sharing, crew, edits at the same time'],
  tools: ['Tools', 'Power, lenses, PDF, camera cards'],
  commerce: ['Commerce', 'Quotes, invoices, receipts, hours'],
  reference: ['Reference', 'When something fails, and all keys'],
  settings: ['Settings', 'Language, look, account, backups'],
}
/**
 * Looks at own keys only: an id such as "toString" would otherwise find what every object
 * inherits, and not undefined.
 */
const wordsOf = (id: string) => (Object.hasOwn(words, id) ? words[id as HelpCategory] : undefined)

/** A category without words is called by its id. */
export const categoryTitle = (t: Translate, id: string): string =>
  t(`help.categories.${id}`, wordsOf(id)?.[0] ?? id)

/**
 * For an id without words, say "lighting", the fallback is "Help topics relating to lighting.",
 * with the title taken from categoryTitle.
 */
export const categoryText = (t: Translate, id: string): string =>
  t(`help.categoriesDesc.${id}`, wordsOf(id)?.[1] ?? `Help topics relating to ${categoryTitle(t, id)}.`)
