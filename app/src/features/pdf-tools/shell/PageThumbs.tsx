import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, PdfPage } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import './PageThumbs.css'

const step = 60

interface PageThumbsProps {
  pdfDocument: PDFDocumentProxy
  /** The numbers of the chosen pages, from 1; all are unless given. */
  chosen?: ReadonlySet<number>
  /** Pages can be chosen only where this is given. */
  onToggle?: (page: number) => void
  className?: string
}

/** The pages of a file, small. Those that aren't chosen are faded and crossed. */
export function PageThumbs({ pdfDocument, chosen, onToggle, className }: PageThumbsProps) {
  const { t } = useTranslation()
  const [limit, setLimit] = useState(step)
  const count = pdfDocument.numPages
  const left = count - limit
  return (
    <div className={classNames('page-thumbs', className)}>
      {Array.from({ length: Math.min(limit, count) }, (_, index) => index + 1).map((number) => {
        const isChosen = chosen?.has(number) ?? true
        const page = <PdfPage pdfDocument={pdfDocument} number={number} />
        return (
          <figure key={number} className={isChosen ? undefined : 'is-out'}>
            {onToggle ? (
              <button type="button" aria-pressed={isChosen} onClick={() => onToggle(number)}>
                {page}
              </button>
            ) : (
              page
            )}
            <figcaption aria-hidden="true">{number}</figcaption>
          </figure>
        )
      })}
      {left > 0 && (
        <Button onClick={() => setLimit(limit + step)}>
          {t('pdfTools.morePages', '{count} more', { count: left })}
        </Button>
      )}
    </div>
  )
}
