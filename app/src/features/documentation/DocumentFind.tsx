import { ChevronDown, ChevronUp, TextSearch, X } from 'lucide-react'
import { type KeyboardEvent, type RefObject, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton, SearchField } from '@/shared/components'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { isComposing } from '@/shared/utils/isComposing'
import { useMatches } from './useMatches'
import './DocumentFind.css'

interface DocumentFindProps {
  /** The text that is searched. */
  root: RefObject<Element | null>
  query: string
  /** The query as far as the text is drawn for it. */
  wanted: string
  onChange: (query: string) => void
}

/** Searches the open document: a button, and the field that it opens above the text. */
export function DocumentFind({ root, query, wanted, onChange }: DocumentFindProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const [isOpen, setIsOpen] = useState(false)
  const opener = useRef<HTMLButtonElement>(null)
  const bar = useRef<HTMLElement>(null)
  const { current, count, step } = useMatches(root, wanted)
  const label = t('documentation.find', 'Search this document')

  const open = () => {
    setIsOpen(true)
    bar.current?.querySelector('input')?.select()
  }
  const close = () => {
    setIsOpen(false)
    onChange('')
    opener.current?.focus({ preventScroll: true })
  }
  const handleKey = (event: KeyboardEvent) => {
    if (isComposing(event)) return
    const isBack = event.key === 'ArrowUp' || (event.key === 'Enter' && event.shiftKey)
    if (event.key === 'Escape') close()
    else if (isBack) step(-1)
    else if (event.key === 'ArrowDown' || event.key === 'Enter') step(1)
    else return
    event.preventDefault()
  }
  // The keys for searching a page press this button, too.
  const button = <IconButton ref={opener} data-find="" icon={TextSearch} label={label} onClick={open} />
  return (
    <>
      {isWide ? (
        <div className="documentation-find-button">{button}</div>
      ) : (
        <TopLineActions>{button}</TopLineActions>
      )}
      {isOpen && (
        <search ref={bar} className="documentation-find">
          <SearchField autoFocus label={label} value={query} onChange={onChange} onKeyDown={handleKey} />
          <span className="muted" role="status">
            {wanted.trim().length > 1 &&
              (count
                ? t('documentation.findCount', '{index} of {count}', { index: current + 1, count })
                : t('documentation.findNone', 'Not found'))}
          </span>
          <IconButton
            icon={ChevronUp}
            label={t('documentation.findPrevious', 'Previous match')}
            disabled={!count}
            onClick={() => step(-1)}
          />
          <IconButton
            icon={ChevronDown}
            label={t('documentation.findNext', 'Next match')}
            disabled={!count}
            onClick={() => step(1)}
          />
          <IconButton icon={X} label={t('ui.close', 'Close')} onClick={close} />
        </search>
      )}
    </>
  )
}
