import { createDeviceSearch } from '@/data/devices'
import {
  buildSuggestionIndex,
  findNamed,
  type GearSuggestion,
  isMeantBy,
  rankGearSuggestions,
  type SuggestionIndex,
  searchGearList,
} from '@/data/projects'
import type { Category, LibraryItem } from '@/types'
import type { FoundSuggestion, SearchCatalog, SearchMessage, SearchRequests } from './searchMessages'

interface Catalog {
  index: SuggestionIndex
  findDevices: (query: string) => readonly LibraryItem[]
}

let categories: readonly Category[] = []
let catalog: Catalog | null = null

function readCatalog({ categoryNames, devices: parts, ...others }: SearchCatalog): Catalog {
  const devices = parts.flatMap((part) => JSON.parse(part) as LibraryItem[])
  const nameOf = (category: string) => (Object.hasOwn(categoryNames, category) ? categoryNames[category] : '')
  const search = createDeviceSearch(devices, (category) => nameOf(category) ?? '')
  return { index: buildSuggestionIndex({ ...others, devices }), findDevices: search.find }
}

const byIds = ({ device, ownedGear, remembered, ...rest }: GearSuggestion): FoundSuggestion => ({
  ...rest,
  deviceId: device?.id,
  ownedGearId: ownedGear?.id,
  isRemembered: remembered !== undefined,
})

function suggest(query: string): SearchRequests['SUGGEST']['answers'] {
  if (!catalog || !query) return { suggestions: [], isFirstMeant: false, named: null }
  const { index, findDevices } = catalog
  const found = rankGearSuggestions(index, query, { findDevices })
  const named = findNamed(index, query.trim())
  return {
    suggestions: found.map(byIds),
    isFirstMeant: found[0] !== undefined && isMeantBy(index, query, found[0]),
    named: named ? byIds(named) : null,
  }
}

function search(query: string): SearchRequests['SEARCH']['answers'] {
  const matches = searchGearList(categories, query)
  return { scores: matches ? [...matches].map(([id, { score }]) => [id, score]) : null }
}

self.onmessage = ({ data }: MessageEvent<SearchMessage>) => {
  const { type } = data
  if (type === 'INDEX') categories = (data.categories ?? []) as readonly Category[]
  else if (type === 'INDEX_CATALOG') catalog = readCatalog(data.suggestions)
  else {
    const answer = type === 'SEARCH' ? search(data.query) : suggest(data.query)
    self.postMessage({ type, requestId: data.requestId, ...answer })
  }
}
