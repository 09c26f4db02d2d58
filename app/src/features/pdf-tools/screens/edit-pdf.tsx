/*
 * Keeps a list of marks in a history and lets them be added, moved, changed and removed on the
 * pages before the worker writes them into the file. Text and pictures start at a fixed place,
 * while strokes and shapes come from the draw layer, which lies above the page unless the hand is
 * 'select'. All additions pass through one function that also selects the new mark. The selected
 * mark gets its own fields beside the page, and the marks go to the worker together with the name
 * and the isRemoved option.
 */
import { useState } from 'react'
import { type Box, type Mark, type PdfTool, WorkerPdfProcessor } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { InlineErrorMessage } from '@/shared/components'
import { reportWarn } from '@/shared/services/logger'
import { DrawLayer } from '../editor/DrawLayer'
import { MarkDrawing } from '../editor/MarkDrawing'
import { fitText, MarkFields } from '../editor/MarkFields'
import { type MarkTool, MarkTools, useMarkNames } from '../editor/MarkTools'
import { firstInk, markerYellow } from '../editor/markColors'
import { PageBoard } from '../editor/PageBoard'
import { readPicture } from '../editor/readPicture'
import { useHistory } from '../editor/useHistory'
import { GenericPdfTool } from '../shell/GenericPdfTool'
import { ToolOptionFields } from '../shell/ToolOptionFields'
import { useResultName } from '../shell/useResultName'

const none: readonly Mark[] = []
/** New things without a place of their own, in points from the upper left. */
const firstPlace = { x: 60, y: 80 }

/** Text, strokes, shapes and pictures on the pages; each stays movable until it is saved. */
export default function EditPdfTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  const names = useMarkNames()
  const history = useHistory(none)
  const { value: marks, change } = history
  // Holds an id rather than the mark itself, so the fields show the mark's current state after
  // each change.
  const [selected, setSelected] = useState<string | null>(null)
  const [hand, setHand] = useState<MarkTool>('select')
  const [page, setPage] = useState(1)
  const [hasFailed, setHasFailed] = useState(false)
  const [isRemoved, setIsRemoved] = useState(false)
  const { nameFor, renderField } = useResultName(tool)

  // Works on the list as it is at that moment, which matters for pictures that arrive after a
  // wait.
  const add = (mark: Mark) => {
    change((before) => [...before, mark])
    setSelected(mark.id)
  }
  // Swaps the mark in place, so the order of the list stays the same. The group is handed on to
  // the history unchanged; an unknown id alters no mark.
  const replace = (mark: Mark, group?: string) =>
    change((before) => before.map((other) => (other.id === mark.id ? mark : other)), group)
  // Gives each new mark a fresh id and the page now showing.
  const place = () => ({ id: crypto.randomUUID(), page })
  const addText = () => {
    const text = t('pdfTools.edit-pdf.newText', 'Text')
    add({ ...place(), ...firstPlace, ...fitText({ text, size: 14 }), kind: 'text', color: firstInk })
    // Back to selecting, so that no draw layer covers the new text and it can be dragged at once.
    setHand('select')
  }
  const addPicture = async (file: File) => {
    setHand('select')
    // Takes away the message of an earlier failure before the next try.
    setHasFailed(false)
    try {
      const { url, aspect } = await readPicture(file)
      // Aspect is height over width here: a picture of 1600 by 1200 has 0.75 and starts at 200 by
      // 150. The page is the one that showed when the picture was chosen, even if another is
      // showing once it is read.
      add({ ...place(), ...firstPlace, width: 200, height: 200 * aspect, kind: 'picture', url })
    } catch (error) {
      reportWarn({ message: 'A picture for a PDF could not be read', error, source: 'EditPdfTool' })
      // The failure ends here as a message on the screen; the caller doesn't wait for this
      // function, so nobody else would handle it.
      setHasFailed(true)
    }
  }
  // Takes the box reported by the board. For text the font size grows with the height: size 14 in
  // a box 20 high becomes 21 when the box is 30 high. Without this the letters would keep their
  // old size in the new box. An id no longer in the list is ignored.
  const move = (id: string, box: Box) => {
    const mark = marks.find((other) => other.id === id)
    if (mark?.kind === 'text') replace({ ...mark, ...box, size: (mark.size * box.height) / mark.height })
    else if (mark) replace({ ...mark, ...box })
  }
  // Undefined when nothing is selected or when the selected mark has gone; the hint is shown then.
  const chosen = marks.find(({ id }) => id === selected)
  return (
    <GenericPdfTool
      slug={tool.slug}
      title={tool.name(t)}
      accept={tool.accept}
      processLabel={tool.action(t, 1)}
      createProcessor={() => new WorkerPdfProcessor(tool)}
      onFileSelect={() => {
        history.reset(none)
        setPage(1)
      }}
      isProcessDisabled={() => !marks.length}
      hasUnsavedWork={marks.length > 0}
      options={(file) => ({ name: nameFor(file), marks, isRemoved })}
      renderPages={(pdfDocument) => (
        <>
          <MarkTools
            tool={hand}
            onTool={(next) => {
              setHand(next)
              // Switching tools lets go of the selected mark, so its fields give way to the hint.
              setSelected(null)
            }}
            onText={addText}
            onPicture={(file) => void addPicture(file)}
            history={history}
          />
          <PageBoard
            pdfDocument={pdfDocument}
            page={page}
            onPage={setPage}
            items={marks}
            selected={selected}
            onSelect={setSelected}
            onChange={move}
            onRemove={(id) => change((before) => before.filter((mark) => mark.id !== id))}
            labelOf={(mark) => (mark.kind === 'text' ? mark.text : names[mark.kind])}
            keepsAspect={({ kind }) => kind === 'text' || kind === 'picture'}
            classOf={({ kind }) => (kind === 'marker' ? 'is-marker' : undefined)}
            renderItem={(mark, box) => <MarkDrawing mark={mark} box={box} />}
            renderAbove={(shape) =>
              hand !== 'select' && (
                <DrawLayer
                  shape={shape}
                  look={{
                    kind: hand,
                    color: hand === 'marker' ? markerYellow : firstInk,
                    thickness: hand === 'marker' ? 14 : 2,
                  }}
                  onDraw={(drawn) => add({ ...place(), ...drawn })}
                />
              )
            }
          />
        </>
      )}
    >
      {(file) => (
        <>
          {chosen ? (
            <MarkFields mark={chosen} onChange={replace} />
          ) : (
            <p className="secondary">
              {t(
                'pdfTools.edit-pdf.hint',
                'Choose what to put onto the page. It can be moved until you save.',
              )}
            </p>
          )}
          {hasFailed && (
            <InlineErrorMessage
              message={t('pdfTools.pictureFailed', 'This picture can’t be read. Choose another one.')}
            />
          )}
          <ToolOptionFields
            tool={tool}
            values={{ marks, isRemoved }}
            onChange={(values) => setIsRemoved(Boolean(values.isRemoved))}
          />
          {renderField(file)}
        </>
      )}
    </GenericPdfTool>
  )
}
