import {
  createTextIndex,
  type DidYouMeanCorpus,
  normalizeSearchText,
  type TextScores,
} from '@/shared/utils/searchUtils'
import { getLoaded } from '../records'
import type { SearchKind, SearchResult, SearchSurroundings } from './searchKind'

/** Something that can be found, with the numbers of its texts. */
interface IndexedEntry {
  kind: SearchKind
  entry: object
  result: SearchResult
  texts: readonly { id: number; weight: number; length: number }[]
  /** Texts that help to find the entry, but never alone. */
  around: readonly number[]
  changedAt: string
}

export interface SearchHit extends Omit<IndexedEntry, 'texts' | 'around'> {
  /** Id that no other result has. */
  id: string
  score: number
  /** The query names one end of a range alone. */
  isOnlyRange: boolean
  /** Length of the text that fits best: of two equal hits the shorter text has fewer other words. */
  length: number
}

export interface FoundHits {
  hits: readonly SearchHit[]
  /** The results have all words as they were typed, and don't merely look or sound alike. */
  isMeant: boolean
}

export interface RecordIndex {
  /** Takes in what was added or changed since, and forgets what is gone. */
  follow: (surroundings: SearchSurroundings) => Generator<void, void>
  /** The best first; of equally good ones the plainer name, then what was changed last. */
  find: (terms: readonly string[]) => Generator<void, FoundHits>
  corpus: () => DidYouMeanCorpus
}

const stamps = ['updated_at', 'updatedAt', 'lastEdited', 'created_at', 'createdAt'] as const

function changedAtOf(record: object): string {
  const values = record as Record<string, unknown>
  for (const name of stamps) {
    if (typeof values[name] === 'string' && values[name]) return values[name]
  }
  return ''
}

const readSources = ({ records }: SearchKind, surroundings: SearchSurroundings): readonly object[] =>
  typeof records === 'function' ? records(surroundings) : getLoaded(records)

/** Whether a name has a number only as the end of a range: who looks for "50" means no zoom of 50–135 mm. */
const isOnlyRange = ({ name }: SearchResult, terms: readonly string[]) =>
  [...name.matchAll(/(\d+)\s?[-–]\s?(\d+)/g)].some(
    ([range, from = '', to = '']) =>
      terms.includes(from) !== terms.includes(to) &&
      !name.replace(range, '').includes(terms.includes(from) ? from : to),
  )

/** "Rechnung" names the kind "Rechnungen". */
const isCalled = (title: string, term: string) =>
  term.length > 3 && title.split(' ').some((word) => word.startsWith(term) && word.length - term.length <= 2)

const byScore = (a: SearchHit, b: SearchHit) =>
  Number(a.isOnlyRange) - Number(b.isOnlyRange) ||
  b.score - a.score ||
  a.length - b.length ||
  a.result.name.length - b.result.name.length ||
  (a.changedAt < b.changedAt ? 1 : a.changedAt > b.changedAt ? -1 : 0)

/** All that can be searched, by the words in it. Both generators pause often: see `throughSteps`. */
export function createRecordIndex(kinds: readonly SearchKind[]): RecordIndex {
  const texts = createTextIndex()
  const shelves = kinds.map((kind) => ({
    kind,
    title: '',
    /** The records of this kind, in their order. */
    sources: [] as readonly object[],
    entries: new Map<object, readonly IndexedEntry[]>(),
    /** What the entries were made with, besides the records. */
    alsoRead: [] as readonly unknown[],
  }))

  function toEntry(kind: SearchKind, entry: object, changedAt: string, surroundings: SearchSurroundings) {
    const indexed = { kind, entry, changedAt, result: kind.toResult(entry, surroundings) }
    const own: IndexedEntry['texts'][number][] = []
    const around: number[] = []
    for (const { value, weight = 1, isAround } of kind.match.fieldsOf(entry)) {
      if (!value) continue
      const id = texts.add(value)
      if (isAround) around.push(id)
      else own.push({ id, weight, length: value.length })
    }
    return { ...indexed, texts: own, around }
  }

  const forget = (entries: readonly IndexedEntry[] | undefined) => {
    for (const { texts: own, around } of entries ?? []) {
      for (const { id } of own) texts.remove(id)
      for (const id of around) texts.remove(id)
    }
  }

  /** What has every word of the query, in whatever field; one of them in a field of its own. */
  function* search({ scores, held }: TextScores, terms: readonly string[]): Generator<void, SearchHit[]> {
    const all = 2 ** terms.length - 1
    const hits: SearchHit[] = []
    let count = 0
    for (const { title, sources, entries } of shelves) {
      // "Invoice Fjordlys" finds the invoices of that client, and "invoice" alone not all there are.
      const ofKind = terms.reduce((bits, term, place) => bits | (isCalled(title, term) ? 2 ** place : 0), 0)
      for (const source of sources) {
        for (const indexed of entries.get(source) ?? []) {
          if (++count % 256 === 0) yield
          let score = 0
          let bits = 0
          let length = 0
          for (const { id, weight, length: ofText } of indexed.texts) {
            const found = (scores[id] ?? 0) * weight
            if (found > score || (found === score && ofText < length)) length = ofText
            score = Math.max(score, found)
            bits |= held[id] ?? 0
          }
          if (score <= 0 || !bits) continue
          for (const id of indexed.around) bits |= held[id] ?? 0
          if ((bits | ofKind) !== all) continue
          const { kind, entry, result, changedAt } = indexed
          hits.push({
            id: `${kind.id}/${result.id}`,
            kind,
            entry,
            result,
            changedAt,
            score,
            length,
            isOnlyRange: isOnlyRange(result, terms),
          })
        }
      }
    }
    return hits
  }

  return {
    *follow(surroundings) {
      for (const shelf of shelves) {
        const { kind, entries } = shelf
        shelf.title = normalizeSearchText(kind.title(surroundings.t))
        const sources = readSources(kind, surroundings)
        const alsoRead = kind.readsAlso?.(surroundings) ?? []
        const isOutdated = alsoRead.some((list, index) => list !== shelf.alsoRead[index])
        if (shelf.sources === sources && !isOutdated) continue
        if (isOutdated) {
          for (const known of entries.values()) forget(known)
          entries.clear()
          // What is stopped here goes on with the next call.
          Object.assign(shelf, { alsoRead, sources: [] })
        }
        for (const source of sources) {
          if (entries.has(source)) continue
          const found = kind.entriesOf ? kind.entriesOf(source, surroundings) : [source]
          const changedAt = changedAtOf(source)
          entries.set(
            source,
            found.map((entry) => toEntry(kind, entry, changedAt, surroundings)),
          )
          yield
        }
        const there = new Set(sources)
        for (const [source, known] of entries) {
          if (!there.has(source)) {
            forget(known)
            entries.delete(source)
          }
        }
        shelf.sources = sources
      }
    },
    *find(terms) {
      if (!terms.length) return { hits: [], isMeant: false }
      const found = yield* texts.score(terms)
      const meant = yield* search(found, terms)
      if (meant.length) return { hits: meant.sort(byScore), isMeant: true }
      // What merely looks or sounds alike counts where nothing has the words.
      const like = yield* search(yield* texts.resembling(found, terms), terms)
      return { hits: like.sort(byScore), isMeant: false }
    },
    corpus: texts.corpus,
  }
}
