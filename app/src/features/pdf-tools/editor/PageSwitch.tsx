/*
 * Steps through pages by two arrows or a typed number, while the caller holds the current page.
 * All three ways pass through `go`, which alone decides whether a page exists.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { IconButton, NumberInput } from '@/shared/components'
import './PageSwitch.css'

interface PageSwitchProps {
  count: number
  page: number
  onPage: (page: number) => void
}

/** Leads through the pages of a document, one at a time. */
export function PageSwitch({ count, page, onPage }: PageSwitchProps) {
  const { t } = useTranslation()
  // Wishes outside 1 to `count` are dropped, not clamped: with 5 pages, 6 changes nothing. An
  // emptied input gives NaN, which fails both comparisons and is dropped as well.
  const go = (wanted: number) => {
    if (wanted >= 1 && wanted <= count) onPage(wanted)
  }
  return (
    <nav className="page-switch" aria-label={t('pdfTools.pages', 'Pages')}>
      <IconButton
        icon={ChevronLeft}
        label={t('pdfTools.editor.previous', 'Previous page')}
        aria-disabled={page === 1}
        onClick={() => go(page - 1)}
      />
      <span className="ui-field">
        <NumberInput
          aria-label={t('pdfTools.page', 'Page')}
          min={1}
          max={count}
          value={page}
          onChange={({ target }) => go(target.valueAsNumber)}
        />
      </span>
      <span className="muted">/ {count}</span>
      <IconButton
        icon={ChevronRight}
        label={t('pdfTools.editor.next', 'Next page')}
        aria-disabled={page === count}
        onClick={() => go(page + 1)}
      />
    </nav>
  )
}
