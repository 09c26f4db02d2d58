import type { Translate } from '@/i18n'

/** A place where the quick switcher looks. */
export interface SearchSource<Context, Item> {
  id: string
  /** The kind of section that its results make. */
  sectionType: string
  sectionLabel: (t: Translate) => string
  run: (context: Context) => readonly Item[]
  /** Sources with a lower number come first; 0 when missing. */
  priority?: number
  visibleWhen?: (context: Context) => boolean
}

export interface SearchSection<Item> {
  id: string
  type: string
  label: string
  items: readonly Item[]
}

export interface SearchBus<Context, Item> {
  register: (source: SearchSource<Context, Item>) => void
  sources: () => SearchSource<Context, Item>[]
  query: (context: Context | null | undefined) => SearchSection<Item>[]
}

const required = ['id', 'sectionType', 'sectionLabel', 'run'] as const

/** Asks all registered sources and turns what they find into sections. */
export function createSearchBus<Context extends { t: Translate }, Item>(): SearchBus<Context, Item> {
  const sources: SearchSource<Context, Item>[] = []

  const runSafely = (source: SearchSource<Context, Item>, context: Context): readonly Item[] => {
    try {
      const items = source.run(context)
      return Array.isArray(items) ? items : []
    } catch {
      return [] // A source that fails must not take the results of the others away.
    }
  }

  return Object.freeze({
    register(source: SearchSource<Context, Item>) {
      if (!source || typeof source !== 'object')
        throw new Error('searchBus.register: source must be an object')
      const missing = required.find((field) => source[field] === undefined || source[field] === null)
      if (missing) throw new Error(`searchBus.register: source missing required field "${missing}"`)
      if (typeof source.run !== 'function')
        throw new Error('searchBus.register: source.run must be a function')
      if (sources.some(({ id }) => id === source.id))
        throw new Error(`searchBus.register: duplicate source id "${source.id}"`)
      sources.push(source)
    },
    sources: () => [...sources],
    query(context: Context | null | undefined) {
      if (!context) return []
      return sources
        .toSorted((a, b) => (a.priority ?? 0) - (b.priority ?? 0))
        .flatMap((source) => {
          if (source.visibleWhen?.(context) === false) return []
          const items = runSafely(source, context)
          if (!items.length) return []
          return { id: source.id, type: source.sectionType, label: source.sectionLabel(context.t), items }
        })
    },
  })
}
