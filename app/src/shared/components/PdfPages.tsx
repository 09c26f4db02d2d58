import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useIsNear } from '@/shared/hooks/ui/useIsNear'
import { reportWarn } from '@/shared/services/logger'

/** A4, until the page itself tells its shape. */
const usualShape = 210 / 297

/** The pages of an opened PDF below each other, as wide as there is room. */
export function PdfPages({ pdfDocument }: { pdfDocument: PDFDocumentProxy }) {
  const numbers = Array.from({ length: pdfDocument.numPages }, (_, index) => index + 1)
  return (
    <div className="grid gap-3">
      {numbers.map((number) => (
        <PdfPage key={number} pdfDocument={pdfDocument} number={number} />
      ))}
    </div>
  )
}

/** One page, as wide as there is room; painted when it comes near the window. */
export function PdfPage({ pdfDocument, number }: { pdfDocument: PDFDocumentProxy; number: number }) {
  const { t } = useTranslation()
  const canvas = useRef<HTMLCanvasElement>(null)
  const isNear = useIsNear(canvas)
  const [shape, setShape] = useState(usualShape)

  useEffect(() => {
    const target = canvas.current
    if (!isNear || !target) return
    let isGone = false
    let stop = () => {}
    const paint = async () => {
      const page = await pdfDocument.getPage(number)
      if (isGone) return
      const natural = page.getViewport({ scale: 1 })
      setShape(natural.width / natural.height)
      const width = target.clientWidth * Math.min(window.devicePixelRatio || 1, 3)
      const viewport = page.getViewport({ scale: width / natural.width })
      target.width = Math.round(viewport.width)
      target.height = Math.round(viewport.height)
      const task = page.render({ canvas: target, viewport })
      stop = () => task.cancel()
      await task.promise
    }
    paint().catch((error) => {
      if (!isGone)
        reportWarn({ message: `Page ${number} could not be shown`, error, source: 'PdfPages.paint' })
    })
    return () => {
      isGone = true
      stop()
    }
  }, [isNear, pdfDocument, number])

  return (
    <canvas
      ref={canvas}
      role="img"
      aria-label={t('ui.pdf.page', 'Page {number} of {count}', { number, count: pdfDocument.numPages })}
      className="block w-full border border-line"
      style={{ aspectRatio: shape, background: 'white' }} // Paper is white in every theme.
    />
  )
}
