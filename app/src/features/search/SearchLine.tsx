import { SlidersHorizontal, X } from 'lucide-react'
import { type KeyboardEvent, type Ref, useEffect, useEffectEvent, useRef } from 'react'
import { longestQuery, type SearchAnswer } from '@/core/search'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Menu, SearchField } from '@/shared/components'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { focusFirstRow } from '@/shared/utils/focusable'
import { isComposing } from '@/shared/utils/isComposing'
import { DidYouMeanChips } from './DidYouMeanChips'
import { useFilterMenu } from './useFilterMenu'
import type { SearchAddress } from './useSearchAddress'

interface SearchLineProps {
  ref: Ref<HTMLInputElement>
  address: SearchAddress
  categories: readonly string[]
  /** The name of the kind that a word such as "#project" stands for. */
  kindName: string | undefined
  onWithoutKind: () => void
  /** Null while nothing is searched. */
  answer: SearchAnswer | null
  isSettled: boolean
  onType: (text: string) => void
  /** Enter, once the results are those of the text. */
  onSubmit: () => void
}

/** The search field, and beside it what the text was taken for and what is left out. */
export function SearchLine({
  ref,
  address,
  categories,
  kindName,
  onWithoutKind,
  answer,
  isSettled,
  onType,
  onSubmit,
}: SearchLineProps) {
  const { t } = useTranslation()
  const { items, chips } = useFilterMenu(address, categories)
  const isWide = useMediaQuery('(min-width: 1024px)')
  const hasHits = answer !== null && answer.hits.length > 0

  /** Enter was pressed before the answer for the last letter was there. */
  const isWaiting = useRef(false)
  const submitLate = useEffectEvent(() => {
    if (isWaiting.current) onSubmit()
    isWaiting.current = false
  })
  useEffect(() => {
    if (isSettled) submitLate()
  }, [isSettled])
  const handleKey = (event: KeyboardEvent) => {
    if (isComposing(event)) return
    if (event.key === 'ArrowDown') focusFirstRow()
    else if (event.key === 'Enter' && isSettled) onSubmit()
    else if (event.key === 'Enter') isWaiting.current = true
    else return
    event.preventDefault()
  }

  return (
    <div className="asked">
      <div className="field">
        <SearchField
          ref={ref}
          autoFocus={!address.query}
          label={t('search.placeholder', 'Projects, gear, people')}
          value={address.query}
          maxLength={longestQuery}
          enterKeyHint="go"
          autoCapitalize="none"
          spellCheck={false}
          onChange={(text) => {
            isWaiting.current = false
            onType(text)
          }}
          onKeyDown={handleKey}
        />
      </div>
      {answer && (
        <div className="said">
          {kindName && (
            <Button size="sm" icon={X} onClick={onWithoutKind}>
              {t('search.only', 'Only: {kind}', { kind: kindName })}
            </Button>
          )}
          {chips.map(({ label, onRemove }) => (
            <Button key={label} size="sm" icon={X} onClick={onRemove}>
              {label}
            </Button>
          ))}
          {answer.meant && (
            <p>
              {t('search.foundWith', 'Found with')} <b>{answer.meant}</b>.{' '}
              <button type="button" className="ui-button link" onClick={address.searchLiterally}>
                {t('search.literally', 'Search for “{query}” only', { query: answer.asked })}
              </button>
            </p>
          )}
          {address.isLiteral && (
            <DidYouMeanChips
              query={answer.asked}
              corpus={answer.corpus}
              onSelect={address.searchFor}
              t={t}
              maxSuggestions={1}
            />
          )}
          {isWide && hasHits && (
            <Menu
              trigger={
                <Button size="sm" variant="quiet" icon={SlidersHorizontal}>
                  {t('search.filter', 'Filter')}
                </Button>
              }
              items={items}
            />
          )}
        </div>
      )}
      {!isWide && hasHits && (
        <TopLineActions>
          <Menu
            trigger={
              <IconButton variant="quiet" icon={SlidersHorizontal} label={t('search.filter', 'Filter')} />
            }
            items={items}
          />
        </TopLineActions>
      )}
    </div>
  )
}
