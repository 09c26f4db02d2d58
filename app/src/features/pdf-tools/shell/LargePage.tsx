import type { PDFDocumentProxy } from 'pdfjs-dist'
import { type CSSProperties, type ReactNode, useEffect, useState } from 'react'
import { PdfPage } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import './LargePage.css'

/** The size of a page in points, as it is seen. */
export interface PageShape {
  width: number
  height: number
}

interface LargePageProps {
  pdfDocument: PDFDocumentProxy
  /** The number of the page; the first one unless given. */
  number?: number
  /** Drawn over the page. */
  children?: (shape: PageShape) => ReactNode
  /** In place of what is drawn: elements to take hold of, for which the page is as wide as there is room. */
  renderHandles?: (shape: PageShape) => ReactNode
}

/** A page of a document with something drawn over it. */
export function LargePage({ pdfDocument, number = 1, children, renderHandles }: LargePageProps) {
  const [shape, setShape] = useState<PageShape | null>(null)
  useEffect(() => {
    let isGone = false
    const read = async () => {
      const page = await pdfDocument.getPage(number)
      // Files reckon in points, however large a page calls one of its units.
      const { width, height } = page.getViewport({ scale: 1 / page.userUnit })
      if (!isGone) setShape({ width, height })
    }
    read().catch(() => {}) // `PdfPage` reports a page that can't be read.
    return () => {
      isGone = true
    }
  }, [pdfDocument, number])
  return (
    <div className={classNames('large-page', renderHandles && 'is-workplace')}>
      <div
        className="paper"
        style={shape ? ({ '--page-aspect': shape.width / shape.height } as CSSProperties) : undefined}
      >
        <PdfPage pdfDocument={pdfDocument} number={number} />
        {shape && renderHandles?.(shape)}
        {shape && children && (
          <svg viewBox={`0 0 ${shape.width} ${shape.height}`} aria-hidden="true">
            {children(shape)}
          </svg>
        )}
      </div>
    </div>
  )
}
