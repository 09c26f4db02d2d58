import { useCallback, useMemo, useRef, useState } from 'react'
import { useNavigate, useNavigationType } from 'react-router'
import { personalRanker, type SearchHit } from '@/core/search'
import { useTranslation } from '@/i18n'
import { PageHeader } from '@/shared/components'
import { Facets } from '@/shared/components/ListPage'
import { useRecordSearch, useSearched } from '@/shared/hooks/search/useRecordSearch'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { parseQueryModifier, SYNONYM_SETS } from '@/shared/utils/searchUtils'
import { NothingFound } from './NothingFound'
import { ResultPanel } from './ResultPanel'
import { Results } from './Results'
import { SearchLine } from './SearchLine'
import { SearchStart } from './SearchStart'
import { rememberSearch } from './searchHistory'
import { narrowHits } from './searchView'
import { useSearchAddress } from './useSearchAddress'
import { useSearchFacets } from './useSearchFacets'
import './SearchPage.css'

/** What was opened last: the browser's way back leads to its row. */
let lastOpened = { query: '', id: '' }

const unfiltered = { kind: '', place: '', category: '', since: '' }

/** Finds whatever lies on this device, also by half a name. */
export function SearchPage() {
  const { t, tPlural } = useTranslation()
  const navigate = useNavigate()
  const isBack = useNavigationType() === 'POP'
  const address = useSearchAddress()
  const { query, isLiteral, type, narrow } = address
  const isWide = useMediaQuery('(min-width: 1200px)')
  const [chosenId, setChosenId] = useState<string | null>(null)
  const [startId, setStartId] = useState(isBack && lastOpened.query === query ? lastOpened.id : '')
  const field = useRef<HTMLInputElement>(null)

  const searched = useSearched()
  const { cleanQuery, modifier } = parseQueryModifier(query)
  // "#rental" is a word like any other until there is such a page.
  const namedKind = modifier === null ? undefined : searched?.kinds.find(({ id }) => id === modifier)
  const asked = namedKind ? cleanQuery : query
  const { answer, isSettled } = useRecordSearch(searched, asked, { isLiteral })

  const { place, category, since } = address.view
  const kind = namedKind?.id ?? address.view.kind
  const ranked = useMemo(() => (answer ? personalRanker.rank(answer.hits, answer.terms) : []), [answer])
  const narrowed = useMemo(
    () => narrowHits(ranked, { kind, place, category, since }),
    [ranked, kind, place, category, since],
  )
  const facets = useSearchFacets(narrowed, { kind, place }, narrow)
  const { shown } = narrowed
  const marked = useMemo(
    () => (answer?.terms ?? []).flatMap((term) => [term, ...(SYNONYM_SETS.get(term) ?? [])]),
    [answer],
  )
  const shownCount = shown.reduce((sum, { hits }) => sum + hits.length, 0)
  const first = shown[0]?.hits[0]
  const chosen = shown.flatMap(({ hits }) => hits.find(({ id }) => id === chosenId) ?? [])[0] ?? first
  const showKind = useCallback((id: string) => narrow({ kind: id }), [narrow])

  const leave = ({ id }: SearchHit) => {
    rememberSearch(query)
    personalRanker.noteUse(id)
    lastOpened = { query, id }
  }
  const open = async (hit: SearchHit) => {
    leave(hit)
    await address.settle()
    void navigate(hit.result.to)
  }
  const change = (text: string) => {
    setChosenId(null)
    setStartId('')
    type(text)
  }
  const begin = (text: string) => {
    change(text)
    field.current?.focus()
  }
  const showAll = () => {
    if (namedKind) change(cleanQuery)
    narrow(unfiltered)
  }

  return (
    <div className="ui-list-page search-page" data-query={answer?.asked}>
      <PageHeader tour="mastering-search" title={t('search.title', 'Search')} />
      <SearchLine
        ref={field}
        address={address}
        categories={narrowed.categories}
        kindName={namedKind?.title(t)}
        onWithoutKind={() => change(cleanQuery)}
        answer={asked.trim() ? answer : null}
        isSettled={isSettled}
        onType={change}
        onSubmit={() => first && void open(first)}
      />
      <p role="status" className="sr-only">
        {asked.trim() &&
          isSettled &&
          tPlural('search.count', shownCount, { one: '{count} result', other: '{count} results' })}
      </p>
      {!asked.trim() ? (
        <SearchStart onSearch={address.searchFor} onBegin={begin} />
      ) : !answer ? null : shown.length ? (
        <div className="columns">
          <Facets label={t('search.kinds', 'Kind')} entries={facets} />
          <Results
            kinds={shown}
            isWhole={kind !== ''}
            terms={answer.terms}
            marked={marked}
            chosenId={isWide ? chosen?.id : undefined}
            startId={startId}
            onChoose={setChosenId}
            onOpen={(hit) => void open(hit)}
            onLeave={leave}
            onShowAll={showKind}
          />
          {isWide && chosen && searched && (
            <ResultPanel hit={chosen} surroundings={searched.surroundings} onOpen={() => leave(chosen)} />
          )}
        </div>
      ) : (
        isSettled && (
          <NothingFound
            answer={answer}
            onSearch={address.searchFor}
            onShowAll={answer.hits.length ? showAll : null}
          />
        )
      )}
    </div>
  )
}
