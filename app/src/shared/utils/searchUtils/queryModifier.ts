/** Words that narrow a search to one kind of record. */
export const QUERY_MODIFIERS: ReadonlyMap<string, string> = new Map([
  ['#project', 'project'],
  ['type:project', 'project'],
  ['@contact', 'contact'],
  ['#contact', 'contact'],
  ['type:contact', 'contact'],
  ['#library', 'library'],
  ['type:library', 'library'],
  ['#item', 'item'],
  ['#gear', 'item'],
  ['type:item', 'item'],
  ['@crew', 'crew'],
  ['#crew', 'crew'],
  ['type:crew', 'crew'],
  ['#category', 'category'],
  ['type:category', 'category'],
  ['#owned', 'ownedGear'],
  ['type:ownedgear', 'ownedGear'],
  ['#ownedgear', 'ownedGear'],
  ['#rental', 'rentalHouse'],
  ['type:rentalhouse', 'rentalHouse'],
  ['#rentalhouse', 'rentalHouse'],
  ['#timeline', 'timeline'],
  ['type:timeline', 'timeline'],
])

export interface ModifiedQuery {
  /** What is searched for; without a modifier the query as it was typed. */
  cleanQuery: string
  modifier: string | null
}

const modifierShape = /(?<!\S)(?:[#@]|type:)[a-z]+(?!\S)/i

/** Takes the first word such as "#project" out of a query. One that names no kind is searched for like any other. */
export function parseQueryModifier(query: string | null | undefined): ModifiedQuery {
  const found = query ? modifierShape.exec(query) : null
  const modifier = found && QUERY_MODIFIERS.get(found[0].toLowerCase())
  if (!query || !found || !modifier) return { cleanQuery: query ?? '', modifier: null }
  const rest = query.slice(0, found.index) + query.slice(found.index + found[0].length)
  return { cleanQuery: rest.replace(/\s+/g, ' ').trim(), modifier }
}
