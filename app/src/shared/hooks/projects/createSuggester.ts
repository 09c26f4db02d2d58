import {
  type FoundSuggestion,
  indexSearchCatalog,
  isSearchWorkerAvailable,
  suggestInWorker,
} from '@/core/search'
import { categoryLabel, searchedPartOf } from '@/data/devices'
import { isOwnedGearThere, libraryIdOf, ownedGearTitle, ownedUnits } from '@/data/owned-gear'
import {
  buildSuggestionIndex,
  findNamed,
  type GearSuggestion,
  isMeantBy,
  rankGearSuggestions,
  type SuggestionIndex,
  type SuggestionSources,
} from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { Translate } from '@/i18n'
import { inSlices } from '@/shared/utils/inSlices'
import type { LibraryItem } from '@/types'
import { deviceSearchOf, devicesById } from '../device/useLibraryDevices'

/** What a text may name. It belongs to that text alone: Enter on a newer one asks again. */
export interface Suggested {
  query: string
  suggestions: readonly GearSuggestion[]
  /** The first suggestion, where the text names it: it is taken without being chosen. */
  meant: GearSuggestion | undefined
  /** The thing that is called exactly like the text. */
  named: GearSuggestion | undefined
}

interface Sources extends Omit<SuggestionSources, 'devices'> {
  readDevices: () => readonly LibraryItem[]
  t: Translate
}

/** Own gear as the search needs it, without pictures and papers. */
const searchedGear = (item: OwnedGearItem): OwnedGearItem => ({
  id: item.id,
  name: ownedGearTitle(item),
  device_library_item_id: libraryIdOf(item),
  quantity: ownedUnits(item),
})

/** What the worker has, or is about to get: the catalogue goes there once. */
let sent: { parts: readonly unknown[]; isThere: Promise<void> } = { parts: [], isThere: Promise.resolve() }

const { signal } = new AbortController()

/** Finds what a new row may be called after: own gear, devices, and what was typed before. */
export function createSuggester({ readDevices, t, ...known }: Sources) {
  let index: SuggestionIndex | undefined
  // Thousands of devices: only once somebody types.
  const readIndex = () => {
    index ??= buildSuggestionIndex({ ...known, devices: readDevices() })
    return index
  }
  const find = (query: string) =>
    query ? rankGearSuggestions(readIndex(), query, { findDevices: deviceSearchOf(readDevices()).find }) : []
  const findByName = (name: string) => findNamed(readIndex(), name)

  const suggestNow = (query: string): Suggested => {
    const suggestions = find(query)
    const [first] = suggestions
    const meant = first && isMeantBy(readIndex(), query, first) ? first : undefined
    return { query, suggestions, meant, named: findByName(query.trim()) }
  }

  const send = async (devices: readonly LibraryItem[]) => {
    const searched: string[] = []
    const read = (slice: readonly LibraryItem[]) =>
      void searched.push(JSON.stringify(slice.map(searchedPartOf)))
    await inSlices(devices, 100, read, signal)
    const categories = new Set(devices.flatMap(({ category, subcategory }) => [category, subcategory]))
    const names = [...categories].map((id) => [id, id && categoryLabel(t, id)])
    indexSearchCatalog({
      ...known,
      ownedGear: known.ownedGear.filter(isOwnedGearThere).map(searchedGear),
      devices: searched,
      categoryNames: Object.fromEntries(names),
    })
  }
  const prepare = (): Promise<void> => {
    if (!isSearchWorkerAvailable()) return Promise.resolve()
    const devices = readDevices()
    const parts = [devices, known.ownedGear, known.remembered, known.favoriteIds, t]
    if (parts.some((part, place) => part !== sent.parts[place])) sent = { parts, isThere: send(devices) }
    return sent.isThere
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
    /** Gives the worker what it needs, on the way to the first key. */
    prepare,
    /** Asks the worker, while the page goes on; null without an answer. */
    async suggest(query: string): Promise<Suggested | null> {
      await prepare()
      const answer = await suggestInWorker({ query })
      if (!answer) return null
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
