import { isOwnedGearThere, libraryIdOf, ownedGearTitle, ownedUnits } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { RememberedItem } from '@/data/records/rememberedItems'
import { matchAllTerms, normalizeSearchText, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import type { LibraryItem } from '@/types'

/** Something that a person may mean while naming a new row. */
export interface GearSuggestion {
  id: string
  name: string
  /** Category of the device, "" for what is only remembered. */
  category: string
  /** How many the user owns. */
  owned: number
  ownedGear?: OwnedGearItem
  device?: LibraryItem
  remembered?: RememberedItem
  isFavorite: boolean
}

interface Entry {
  suggestion: GearSuggestion
  /** The name as it is compared, with a blank before each word. */
  text: string
  /** The text with brand and nicknames. */
  all: string
  fields: string[]
}

export interface SuggestionSources {
  ownedGear: readonly OwnedGearItem[]
  devices: readonly LibraryItem[]
  remembered: readonly RememberedItem[]
  favoriteIds: readonly string[]
}

export type SuggestionIndex = readonly Entry[]

/** One entry for each name: own gear, the device behind it and what was typed before come together. */
export function buildSuggestionIndex(sources: SuggestionSources): SuggestionIndex {
  const favorites = new Set(sources.favoriteIds)
  const byName = new Map<string, GearSuggestion>()
  const byDevice = new Map<string, GearSuggestion>()
  const put = (name: string, id: string): GearSuggestion => {
    const key = normalizeSearchText(name)
    let suggestion = byName.get(key)
    if (!suggestion) {
      suggestion = { id, name: name.trim(), category: '', owned: 0, isFavorite: false }
      byName.set(key, suggestion)
    }
    return suggestion
  }
  for (const device of sources.devices) {
    if (!device.name) continue
    const suggestion = put(device.name, device.id)
    suggestion.device ??= device
    suggestion.category ||= device.category ?? ''
    suggestion.isFavorite ||= favorites.has(device.id)
    byDevice.set(device.id, suggestion)
  }
  for (const record of sources.ownedGear) {
    const name = ownedGearTitle(record)
    if (!isOwnedGearThere(record)) continue
    const suggestion = byDevice.get(libraryIdOf(record) ?? '') ?? (name && put(name, `owned-${record.id}`))
    if (!suggestion) continue
    suggestion.ownedGear ??= record
    suggestion.owned += ownedUnits(record)
  }
  for (const item of sources.remembered) {
    const suggestion = put(item.name, `remembered-${item.name}`)
    suggestion.remembered ??= item
  }
  return [...byName.values()].map((suggestion) => {
    const { name, device, ownedGear } = suggestion
    const fields = [
      name,
      device?.brand ?? '',
      ...(device?.aliases ?? []),
      ownedGearTitle(ownedGear ?? { id: '' }),
    ]
    return {
      suggestion,
      text: ` ${normalizeSearchText(name)}`,
      all: ` ${fields.map(normalizeSearchText).join(' ')}`,
      fields,
    }
  })
}

/** Own gear first, then favourites, then what was used before. */
const preference = ({ owned, isFavorite, remembered }: GearSuggestion) =>
  (owned > 0 ? 400 : 0) + (isFavorite ? 200 : 0) + (remembered ? 100 : 0)

function literalScore({ text, all, suggestion }: Entry, terms: readonly string[]): number {
  let score = 0
  for (const term of terms) {
    if (text.includes(` ${term}`)) score += 40
    else if (all.includes(` ${term}`)) score += 25
    else if (term.length > 1 && all.includes(term)) score += 10
    else return 0
  }
  if (text === ` ${terms.join(' ')}`) score += 1000 * terms.length
  // Of two names with the same words the shorter one is the plainer thing.
  return score / terms.length + preference(suggestion) - Math.min(9, suggestion.name.length / 10)
}

const byScore = (a: { score: number }, b: { score: number }) => b.score - a.score

interface SuggestionOptions {
  count?: number
  /** The search over all devices: it knows their kind and category, in the user's language too. */
  findDevices?: (query: string) => readonly LibraryItem[]
}

/** The best suggestions for a text. Kinds, synonyms and typing errors count where the words as typed find too little. */
export function rankGearSuggestions(
  index: SuggestionIndex,
  query: string,
  { count = 8, findDevices }: SuggestionOptions = {},
): GearSuggestion[] {
  const terms = tokenizeSearchQuery(query)
  if (!terms.length || normalizeSearchText(query).length < 2) return []
  const found = index
    .map((entry) => ({ entry, score: literalScore(entry, terms) }))
    .filter(({ score }) => score > 0)
    .sort(byScore)
    .slice(0, count)
    .map(({ entry }) => entry.suggestion)
  if (found.length >= 3 || normalizeSearchText(query).length < 3) return found
  const places = findDevices && new Map(findDevices(query).map(({ id }, place) => [id, place]))
  const similarity = ({ fields, suggestion }: Entry): number => {
    if (places && suggestion.device) {
      const place = places.get(suggestion.device.id)
      return place === undefined ? 0 : 2000 + preference(suggestion) + 100 / (place + 1)
    }
    const match = matchAllTerms(fields, terms)
    return match ? match.tier * 1000 + match.score + preference(suggestion) / 10 : 0
  }
  const similar = index
    .filter(({ suggestion }) => !found.includes(suggestion))
    .map((entry) => ({ suggestion: entry.suggestion, score: similarity(entry) }))
    .filter(({ score }) => score > 0)
    .sort(byScore)
  return [...found, ...similar.map(({ suggestion }) => suggestion)].slice(0, count)
}

/** The suggestion that is called exactly like a typed text: such a row stands for the same thing. */
export const findNamed = (index: SuggestionIndex, name: string): GearSuggestion | undefined => {
  const text = ` ${normalizeSearchText(name)}`
  return index.find((entry) => entry.text === text)?.suggestion
}
