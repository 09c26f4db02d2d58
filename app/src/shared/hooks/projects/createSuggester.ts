import { type FoundSuggestion, indexSearchCatalog, suggestInWorker } from '@/core/search'
import { categoryLabel } from '@/data/devices'
import {
  buildSuggestionIndex,
  findNamed,
  findSuggestions,
  type GearSuggestion,
  isMeantBy,
  type SuggestionIndex,
  type SuggestionSources,
} from '@/data/projects'
import type { Translate } from '@/i18n'
import type { LibraryItem } from '@/types'
import { deviceSearchOf, devicesById } from '../device/useLibraryDevices'

/** What a text may name. It belongs to that text alone: Enter on a newer one asks again. */
export interface Suggested {
  query: string
  suggestions: readonly GearSuggestion[]
  /** The first of them, where the text names it: it is taken without being chosen. */
  meant: GearSuggestion | undefined
  /** What is called exactly like the text. */
  named: GearSuggestion | undefined
}

interface Sources extends Omit<SuggestionSources, 'devices'> {
  readDevices: () => readonly LibraryItem[]
  t: Translate
}

/** What the worker has, so that it gets the catalogue once. */
let sent: readonly unknown[] = []

/** Finds what a new row may be called after: own gear, devices, and what was typed before. */
export function createSuggester({ readDevices, t, ...known }: Sources) {
  let index: SuggestionIndex | undefined
  // Thousands of devices: only once somebody types.
  const readIndex = () => {
    index ??= buildSuggestionIndex({ ...known, devices: readDevices() })
    return index
  }
  const find = (query: string) =>
    query ? findSuggestions(readIndex(), query, { findDevices: deviceSearchOf(readDevices()).find }) : []
  const findByName = (name: string) => findNamed(readIndex(), name)

  const suggestNow = (query: string): Suggested => {
    const suggestions = find(query)
    const [first] = suggestions
    const meant = first && isMeantBy(readIndex(), query, first) ? first : undefined
    return { query, suggestions, meant, named: findByName(query.trim()) }
  }

  const send = () => {
    const devices = readDevices()
    const catalog = [devices, known.ownedGear, known.remembered, known.favoriteIds, t]
    if (catalog.every((part, place) => part === sent[place])) return
    sent = catalog
    const categories = new Set(devices.flatMap(({ category, subcategory }) => [category, subcategory]))
    const names = [...categories].map((id) => [id, id && categoryLabel(t, id)])
    indexSearchCatalog({ ...known, devices, categoryNames: Object.fromEntries(names) })
  }
  /** The worker answers with ids; the records are here. */
  const toSuggestion = ({
    deviceId,
    ownedGearId,
    isRemembered,
    ...found
  }: FoundSuggestion): GearSuggestion => ({
    ...found,
    device: deviceId === undefined ? undefined : devicesById(readDevices()).get(deviceId),
    ownedGear: known.ownedGear.find(({ id }) => id === ownedGearId),
    remembered: isRemembered ? known.remembered.find(({ name }) => name.trim() === found.name) : undefined,
  })

  return {
    find,
    findByName,
    suggestNow,
    /** Beside the page, which goes on meanwhile. */
    async suggest(query: string): Promise<Suggested> {
      send()
      const answer = await suggestInWorker({ query })
      if (!answer) return suggestNow(query)
      const suggestions = answer.suggestions.map(toSuggestion)
      return {
        query,
        suggestions,
        meant: answer.isFirstMeant ? suggestions[0] : undefined,
        named: answer.named ? toSuggestion(answer.named) : undefined,
      }
    },
  }
}
