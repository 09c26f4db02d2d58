import { useEffect, useRef } from 'react'
import type { ComparedPage } from '@/data/pdf-tools/compare'
import { useTranslation } from '@/i18n'

interface PairListProps {
  pages: readonly ComparedPage[]
  current: number
  onChoose: (index: number) => void
}

/** All pages with what became of them. */
export function PairList({ pages, current, onChoose }: PairListProps) {
  const { t, tPlural } = useTranslation()
  const list = useRef<HTMLElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the chosen page is found by its mark
  useEffect(() => {
    list.current?.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' })
  }, [current])
  const wordFor = ({ missingIn, places: { length: count } }: ComparedPage) => {
    if (missingIn === 'before') return t('pdfTools.compare.onlyNew', 'Only in the new one')
    if (missingIn) return t('pdfTools.compare.onlyOld', 'Only in the old one')
    if (!count) return t('pdfTools.compare.same', 'The same')
    return tPlural('pdfTools.compare.count', count, {
      one: '{count} difference',
      other: '{count} differences',
    })
  }
  return (
    <nav ref={list} className="pairs" aria-label={t('pdfTools.pages', 'Pages')}>
      {pages.map((page, index) => (
        <button
          key={`${page.pair.before} ${page.pair.after}`}
          type="button"
          aria-current={index === current ? 'true' : undefined}
          onClick={() => onChoose(index)}
        >
          <b>
            {t('pdfTools.page', 'Page')} {page.pair.after ?? page.pair.before}
          </b>
          <span className="secondary">{wordFor(page)}</span>
        </button>
      ))}
    </nav>
  )
}
