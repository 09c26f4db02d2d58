import { useEffect, useMemo, useState } from 'react'
import type { GearHolder } from '@/core/projects/gearHolders'
import { indexSearchCategories, isSearchWorkerAvailable, searchInWorker } from '@/core/search'
import { detailsOf, type ShownFacts, searchedNotes, searchGearList } from '@/data/projects'
import { type Translate, useTranslation } from '@/i18n'
import { whenIdle } from '@/shared/utils/whenIdle'
import type { Category, GearItem } from '@/types'
import { useGearList, useGearListView } from '../gearListView'
import { statusName } from '../gearWords'
import { type ProviderLook, useProviderLook } from '../providers/providerLook'

/**
 * How well each row fits a search: 2 when it is meant, 1 when it may be, 0 otherwise. Rows that came later
 * are missing.
 */
export type GearMatches = ReadonlyMap<string, number>

/** The share of the best score from which a row is meant. Finer steps would shuffle the list with every letter. */
const goodShare = 0.7

type Scores = Iterable<readonly [id: string, score: number]>

function rankRows(categories: readonly Category[], scores: Scores | null): GearMatches | null {
  if (!scores) return null
  const found = new Map(scores)
  const best = Math.max(0, ...found.values())
  const ranks = new Map<string, number>()
  for (const { items } of categories) {
    for (const { id } of items) {
      const score = found.get(id) ?? 0
      ranks.set(id, score && score >= best * goodShare ? 2 : Math.sign(score))
    }
  }
  return ranks
}

/** Found rows that are all as good as each other keep their places. */
const inListOrder = (matches: GearMatches): GearMatches =>
  new Map([...matches].map(([id, rank]) => [id, Math.min(rank, 1)]))

type NameOf = ProviderLook['nameOf']

function factsOf(item: GearItem, t: Translate, nameOf: NameOf) {
  const { status = 'needed', providerAssignments = [] } = item
  // Whoever asks for what is pending means what nobody has agreed to yet.
  const asked = status === 'requested' ? 'pending' : ''
  return {
    details: detailsOf(t, item),
    provider: providerAssignments.map(nameOf).join(' '),
    status: `${status} ${statusName(t, status)} ${asked}`,
  } satisfies ShownFacts
}

function searchHere(categories: readonly Category[], query: string, t: Translate, nameOf: NameOf) {
  const matches = searchGearList(categories, query, (item) => factsOf(item, t, nameOf))
  return rankRows(categories, matches ? [...matches].map(([id, { score }]) => [id, score]) : null)
}

/** The texts that the worker has. */
let sent: { categories: readonly Category[]; t: Translate; nameOf: NameOf } | undefined

/** Gives the worker the texts as the screen shows them. */
function send(categories: readonly Category[], t: Translate, nameOf: NameOf): void {
  if (sent?.categories === categories && sent.t === t && sent.nameOf === nameOf) return
  sent = { categories, t, nameOf }
  indexSearchCategories(
    categories.map(({ id, name, notes, items }) => ({
      id,
      name,
      notes,
      items: items.map((item) => ({
        id: item.id,
        name: item.name,
        quantity: item.quantity,
        notes: searchedNotes(item),
        ...factsOf(item, t, nameOf),
      })),
    })),
  )
}

const rowsOf = (holder: GearHolder, isTemporary: boolean): readonly Category[] =>
  holder.find()?.[isTemporary ? 'temporaryGear' : 'categories'] ?? []

export interface SearchedRows {
  /** The search that the matches belong to. */
  query: string
  /** Null without a search. */
  matches: GearMatches | null
}

const wholeList: SearchedRows = { query: '', matches: null }

/**
 * What a search finds. It is looked up once: a row that is edited in the results neither leaves them nor moves. Where the
 * browser can, that happens beside the page, and the last results stay until then.
 */
export function useGearMatches(query: string): SearchedRows {
  const { holder } = useGearList()
  const isTemporary = useGearListView((view) => view.viewMode) === 'temporary'
  const { t } = useTranslation()
  const { nameOf } = useProviderLook()
  const hasWorker = query !== '' && isSearchWorkerAvailable()
  const [received, setReceived] = useState(wholeList)
  useEffect(() => {
    if (!hasWorker) {
      setReceived(wholeList)
      return undefined
    }
    let isOutdated = false
    const categories = rowsOf(holder, isTemporary)
    send(categories, t, nameOf)
    void searchInWorker({ query }).then((answer) => {
      if (isOutdated) return
      const matches = answer ? rankRows(categories, answer.scores) : searchHere(categories, query, t, nameOf)
      setReceived({ query, matches })
    })
    return () => {
      isOutdated = true
    }
  }, [hasWorker, holder, isTemporary, query, t, nameOf])

  const found = useMemo(
    () =>
      query && !isSearchWorkerAvailable()
        ? { query, matches: searchHere(rowsOf(holder, isTemporary), query, t, nameOf) }
        : wholeList,
    [holder, isTemporary, query, t, nameOf],
  )
  const shown = hasWorker ? received : found
  const keepsOrder = useGearListView((view) => view.keepsOrder)
  return useMemo(
    () => (keepsOrder && shown.matches ? { ...shown, matches: inListOrder(shown.matches) } : shown),
    [keepsOrder, shown],
  )
}

/** The first search reads every text of the list. Done on the way to the first key, no letter waits for it. */
export function prepareGearSearch(holder: GearHolder, t: Translate, nameOf: NameOf): void {
  whenIdle(() => {
    if (isSearchWorkerAvailable()) send(rowsOf(holder, false), t, nameOf)
    else searchGearList(rowsOf(holder, false), 'first')
  })
}
