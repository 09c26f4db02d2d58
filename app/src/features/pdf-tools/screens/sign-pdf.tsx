/*
 * Puts a picture of a signature on a page of a PDF and passes it to the worker as a single mark.
 * Two things arrive in either order: the signature, drawn or saved, and the line found in the
 * opened document. Both lead to place, which makes the mark only once it has the two. Since
 * lifting the ink and searching the line are asynchronous, refs hold the newest picture and
 * document, and results for older ones are dropped. From then on the board moves and resizes the
 * mark in state.
 */
import { PenLine } from 'lucide-react'
import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useRef, useState } from 'react'
import { type PdfTool, type PictureMark, WorkerPdfProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { useUiContext } from '@/shared/contexts/appContexts'
import { MarkDrawing } from '../editor/MarkDrawing'
import { PageBoard } from '../editor/PageBoard'
import { GenericPdfTool } from '../shell/GenericPdfTool'
import { ToolOptionFields } from '../shell/ToolOptionFields'
import { useResultName } from '../shell/useResultName'
import { findSignatureLine, type SignatureLine } from '../sign/findSignatureLine'
import { liftInk } from '../sign/liftInk'
import { SignatureField } from '../sign/SignatureField'
import './sign-pdf.css'

/** One's signature, to be put where it belongs. It begins at the line for it. */
export default function SignPdfTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  const { savedSignature } = useUiContext()
  const [signature, setSignature] = useState(savedSignature)
  const [mark, setMark] = useState<PictureMark | null>(null)
  const [isSelected, setIsSelected] = useState(true)
  const [page, setPage] = useState(1)
  const [range, setRange] = useState('')
  const { nameFor, renderField } = useResultName(tool)
  const field = useRef<HTMLDivElement>(null)
  // Where a first mark goes. It is null from the choice of a file until the search for its line
  // has ended, and place makes no mark in that time.
  const line = useRef<SignatureLine>(null)
  // The document whose line is being looked for. It is compared after the wait, to tell whether
  // that document is still the current one.
  const opened = useRef<PDFDocumentProxy>(null)
  /** Strokes follow each other quickly, and begin before the page is there: only the latest picture counts. */
  const latest = useRef(savedSignature)

  // Takes null for a cleared signature, which removes the mark. The picture is noted in the ref
  // before the first wait, so that a later call can outdate this one.
  const place = async (picture: string | null) => {
    setSignature(picture)
    latest.current = picture
    const ink = picture && (await liftInk(picture).catch(() => null))
    // A newer stroke came in while the ink was being lifted; its own call sets the mark, and going
    // on here could put the older picture over it.
    if (latest.current !== picture) return
    const at = line.current
    if (!ink || !at) return setMark(null)
    // A mark that is already there keeps its page, left edge, width and bottom edge, so a new
    // stroke doesn't undo a move. With width 150, baseline 200 and an aspect of 0.4, the height is
    // 60 and y is 140. If the next picture has an aspect of 0.2, the height becomes 30 and y 170:
    // the bottom stays at 200. Math.max keeps a tall picture from starting above the page.
    setMark((before) => {
      const width = before?.width ?? at.width
      const height = width * ink.aspect
      const bottom = before ? before.y + before.height : at.baseline
      const box = { x: before?.x ?? at.x, y: Math.max(0, bottom - height), width, height }
      return { id: 'signature', kind: 'picture', page: before?.page ?? at.page, url: ink.url, ...box }
    })
  }
  const open = async (pdfDocument: PDFDocumentProxy) => {
    opened.current = pdfDocument
    const found = await findSignatureLine(pdfDocument).catch(() => null)
    // Another file was chosen during the search, which set the ref to null or to a newer document.
    // A failed search is no reason to stop: it yields null and the fixed place below.
    if (opened.current !== pdfDocument) return
    line.current = found ?? { page: 1, x: 60, baseline: 200, width: 150 }
    setPage(line.current.page)
    // Must follow the setting of line.current, without which place makes no mark. It reads the ref
    // because signature in this closure may be older than the strokes made during the search.
    await place(latest.current)
    // On a phone the page fills the window: now its line and the field for signing are both in sight.
    field.current?.scrollIntoView({ block: 'nearest' })
  }
  return (
    <GenericPdfTool
      slug={tool.slug}
      title={tool.name(t)}
      accept={tool.accept}
      processLabel={tool.action(t, 1)}
      createProcessor={() => new WorkerPdfProcessor(tool)}
      onFileSelect={() => {
        // Clears what belongs to the former file, and thereby also outdates a search still running
        // for it. The signature stays and is placed anew once the next file opens.
        opened.current = null
        line.current = null
        setMark(null)
        setRange('')
      }}
      onOpened={(pdfDocument) => void open(pdfDocument)}
      isProcessDisabled={() => !mark}
      hasUnsavedWork={mark !== null && signature !== savedSignature}
      options={(file) => ({ name: nameFor(file), marks: mark ? [mark] : [], range })}
      renderPages={(pdfDocument) => (
        <PageBoard
          pdfDocument={pdfDocument}
          page={page}
          onPage={setPage}
          items={mark ? [mark] : []}
          selected={isSelected && mark ? mark.id : null}
          onSelect={(id) => setIsSelected(id !== null)}
          onChange={(_, box) => setMark((before) => before && { ...before, ...box })}
          labelOf={() => t('pdfTools.sign-pdf.signature', 'Signature')}
          keepsAspect={() => true}
          renderItem={(item, box) => <MarkDrawing mark={item} box={box} />}
        />
      )}
    >
      {(file, pageCount = 1) => (
        <>
          <div ref={field} className="sign-field">
            <SignatureField signature={signature} onChange={(picture) => void place(picture)} />
          </div>
          {mark && mark.page !== page && (
            <Button icon={PenLine} onClick={() => setMark({ ...mark, page })}>
              {t('pdfTools.sign-pdf.here', 'Sign on this page instead')}
            </Button>
          )}
          {pageCount > 1 && (
            <ToolOptionFields
              tool={tool}
              values={{ range }}
              onChange={(values) => setRange(String(values.range))}
              pageCount={pageCount}
            />
          )}
          {renderField(file)}
          <p className="secondary">
            {t('pdfTools.sign-pdf.hint', 'It is a picture of your signature, not a certified one.')}
          </p>
        </>
      )}
    </GenericPdfTool>
  )
}
