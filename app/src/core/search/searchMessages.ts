import type { GearSuggestion, SuggestionSources } from '@/data/projects'
import type { Category } from '@/types'

/** A gear list with the texts that are searched, as the screen shows them. */
export type SearchedCategory = Pick<Category, 'id' | 'name' | 'notes'> & {
  items: readonly {
    id: string
    name: string
    quantity: number
    details?: string | undefined
    notes?: string | undefined
    /** The names of all providers, and the status in words. */
    provider: string
    status: string
  }[]
}

export interface SearchCatalog extends Omit<SuggestionSources, 'devices'> {
  /** Devices as JSON, in parts: copying thousands of objects at once would hold up the page. */
  devices: readonly string[]
  /** Names of categories in the user's language. */
  categoryNames: Readonly<Record<string, string>>
}

/** A suggestion by the ids of what it stands for: records stay on the page. */
export interface FoundSuggestion
  extends Pick<GearSuggestion, 'id' | 'name' | 'category' | 'owned' | 'isFavorite'> {
  deviceId: string | undefined
  ownedGearId: string | undefined
  isRemembered: boolean
}

export interface SearchRequests {
  SEARCH: {
    asks: { query: string }
    /** Scores by the ids of the rows; null for an empty query, which shows them all. */
    answers: { scores: [id: string, score: number][] | null }
  }
  SUGGEST: {
    asks: { query: string }
    answers: {
      suggestions: FoundSuggestion[]
      /** Whether the text names the first of them, so that it is taken without being chosen. */
      isFirstMeant: boolean
      /** The thing that is called exactly like the text. */
      named: FoundSuggestion | null
    }
  }
}

export type SearchRequest = keyof SearchRequests

export type SearchMessage =
  | { type: 'INDEX'; categories?: readonly SearchedCategory[] }
  | { type: 'INDEX_CATALOG'; suggestions: SearchCatalog }
  | {
      [Type in SearchRequest]: { type: Type; requestId: number } & SearchRequests[Type]['asks']
    }[SearchRequest]
