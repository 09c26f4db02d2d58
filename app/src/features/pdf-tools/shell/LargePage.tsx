import type { PDFDocumentProxy } from 'pdfjs-dist'
import { type ReactNode, useEffect, useState } from 'react'
import { PdfPage } from '@/shared/components'
import './LargePage.css'

/** In points, as the page is seen. */
export interface PageShape {
  width: number
  height: number
}

interface LargePageProps {
  pdfDocument: PDFDocumentProxy
  children: (shape: PageShape) => ReactNode
}

/** The first page, with something drawn over it. */
export function LargePage({ pdfDocument, children }: LargePageProps) {
  const [shape, setShape] = useState<PageShape | null>(null)
  useEffect(() => {
    let isGone = false
    const read = async () => {
      const { width, height } = (await pdfDocument.getPage(1)).getViewport({ scale: 1 })
      if (!isGone) setShape({ width, height })
    }
    read().catch(() => {}) // `PdfPage` reports a page that can't be read.
    return () => {
      isGone = true
    }
  }, [pdfDocument])
  return (
    <div className="large-page">
      <div className="paper">
        <PdfPage pdfDocument={pdfDocument} number={1} />
        {shape && (
          <svg viewBox={`0 0 ${shape.width} ${shape.height}`} aria-hidden="true">
            {children(shape)}
          </svg>
        )}
      </div>
    </div>
  )
}
