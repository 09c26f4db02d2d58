import { type KeyboardEvent, useCallback, useEffect, useEffectEvent, useMemo, useRef } from 'react'
import type { SearchHit } from '@/core/search'
import { useTranslation } from '@/i18n'
import { Button, GroupHeader } from '@/shared/components'
import { GroupedList, type GroupedListHandle } from '@/shared/components/GroupedList'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { numberFormat } from '@/shared/utils/numberFormat'
import { ResultRow } from './ResultRow'
import type { KindOfHits } from './searchView'

/** How many results of each kind are shown, until somebody wants to see all of one. */
const firstOfKind = 20

/** Guided tours find the results of these kinds by such names. */
const tourNames: Readonly<Record<string, string>> = {
  contact: 'search-results-contacts',
  library: 'search-results-devices',
  project: 'search-results-projects',
}

interface ResultsProps {
  kinds: readonly KindOfHits[]
  isWhole: boolean
  terms: readonly string[]
  marked: readonly string[]
  chosenId: string | undefined
  /** Where somebody was before they left the page. */
  startId: string
  onChoose: (id: string) => void
  onOpen: (hit: SearchHit) => void
  /** A link is about to be followed. */
  onLeave: (hit: SearchHit) => void
  onShowAll: (kindId: string) => void
}

export function Results({
  kinds,
  isWhole,
  terms,
  marked,
  chosenId,
  startId,
  onChoose,
  onOpen,
  onLeave,
  onShowAll,
}: ResultsProps) {
  const { t, locale } = useTranslation()
  const { format } = numberFormat(locale)
  const isPhone = useMediaQuery('(max-width: 767px)')
  const isTouch = useMediaQuery('(pointer: coarse)')
  const list = useRef<GroupedListHandle>(null)
  const groups = useMemo(
    () =>
      kinds.map(({ kind, hits }) => ({
        id: kind.id,
        header: (
          <div data-tour={tourNames[kind.id]}>
            <GroupHeader name={kind.title(t)} detail={format(hits.length)} />
          </div>
        ),
        rows: isWhole ? hits : hits.slice(0, firstOfKind),
        footer: !isWhole && hits.length > firstOfKind && (
          <Button variant="quiet" className="show-all" onClick={() => onShowAll(kind.id)}>
            {t('search.showAll', 'Show all {count}', { count: format(hits.length) })}
          </Button>
        ),
      })),
    [kinds, isWhole, t, format, onShowAll],
  )
  const renderRow = useCallback(
    (hit: SearchHit) => <ResultRow hit={hit} terms={terms} marked={marked} />,
    [terms, marked],
  )
  const hits = useMemo(
    () => new Map(groups.flatMap(({ rows }) => rows.map((hit) => [hit.id, hit]))),
    [groups],
  )

  const returnTo = useEffectEvent((id: string) => {
    if (hits.has(id)) list.current?.focusRow(id)
  })
  useEffect(() => {
    if (startId) returnTo(startId)
  }, [startId])

  const hitAt = (target: EventTarget) =>
    hits.get((target as Element).closest<HTMLElement>('[data-row-id]')?.dataset.rowId ?? '')
  const choose = ({ target }: { target: EventTarget }) => {
    const hit = hitAt(target)
    if (hit && hit.id !== chosenId) onChoose(hit.id)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: rows have their own keys; this follows where somebody is
    <div
      className="list ui-card"
      onFocus={choose}
      onPointerMove={choose}
      onClickCapture={({ target }) => {
        const hit = (target as Element).closest('a') && hitAt(target)
        if (hit) onLeave(hit)
      }}
    >
      <GroupedList
        ref={list}
        label={t('search.results', 'Results')}
        groups={groups}
        renderRow={renderRow}
        onRowKeyDown={(event: KeyboardEvent, hit) => {
          if (event.key !== 'Enter') return
          event.preventDefault()
          onOpen(hit)
        }}
        rowHeight={isPhone ? 58 : isTouch ? 52 : 36}
        headerHeight={isPhone || isTouch ? 44 : 34}
        isExact={isPhone ? undefined : true}
        drawnWhole={0}
        rowClassName={({ id }) => (id === chosenId ? 'is-current' : undefined)}
      />
    </div>
  )
}
