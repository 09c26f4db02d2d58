/*
 * Lets somebody mark the four corners of the drawing on a photo, then stretches that area to the
 * proportions of the diagram. Dragging and arrow keys both go through `move`, which keeps the
 * corners inside the picture. Submitting the dialog runs `align`, which gives the result to
 * `onAlign` or shows a problem. Corners are held as shares of the picture from 0 to 1, so they do
 * not depend on the size at which it is shown.
 */
import { type KeyboardEvent, type PointerEvent, useRef, useState } from 'react'
import { type SheetDiagram, sheetSizes } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { Button, Dialog, InlineErrorMessage } from '@/shared/components'
import { type Corner, type Corners, stretchScan } from './stretchScan'
import './ScanAligner.css'

interface ScanAlignerProps {
  /** A photo of the sheet, as a data address. */
  photo: string
  diagram: SheetDiagram
  onAlign: (scan: string) => void
  onClose: () => void
}

/** Where the drawing lies on a sheet that was printed here. */
const start: Corners = [
  { x: 0.16, y: 0.18 },
  { x: 0.84, y: 0.18 },
  { x: 0.84, y: 0.42 },
  { x: 0.16, y: 0.42 },
]
const steps: Readonly<Record<string, readonly [number, number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
}
/**
 * Keeps a corner on the picture: 1.2 becomes 1, and -0.1 becomes 0.
 */
const within = (share: number) => Math.min(Math.max(share, 0), 1)

/** Four handles say where the drawing lies on a scanned sheet, so that it can be stretched onto the one here. */
export function ScanAligner({ photo, diagram, onAlign, onClose }: ScanAlignerProps) {
  const { t } = useTranslation()
  const picture = useRef<HTMLImageElement>(null)
  const [corners, setCorners] = useState(start)
  const [problem, setProblem] = useState('')
  // In the same order as `start`, clockwise from the upper left; each name belongs to the corner
  // with the same index.
  const names = [
    t('scratchSheet.scan.upperLeft', 'Upper left corner'),
    t('scratchSheet.scan.upperRight', 'Upper right corner'),
    t('scratchSheet.scan.lowerRight', 'Lower right corner'),
    t('scratchSheet.scan.lowerLeft', 'Lower left corner'),
  ]
  // Takes a function of the corner, so that key presses in quick succession each build on the
  // latest position instead of the one last rendered.
  const move = (index: number, to: (corner: Corner) => Corner) =>
    setCorners(
      (all) =>
        all.map((corner, place) => {
          if (place !== index) return corner
          const { x, y } = to(corner)
          return { x: within(x), y: within(y) }
        }) as unknown as Corners,
    )
  const drag = (event: PointerEvent<HTMLButtonElement>, index: number) => {
    const box = picture.current?.getBoundingClientRect()
    // A pointer that merely passes over a handle holds no capture, and so moves nothing. Capture
    // starts on press and ends when the pointer is released; meanwhile the handle gets the moves
    // even if the pointer runs ahead of it.
    if (!box || !event.currentTarget.hasPointerCapture(event.pointerId)) return
    // Measured against the picture as it is on screen: with its left edge at 100 and a width of
    // 400, a pointer at 260 gives 0.4.
    const x = (event.clientX - box.left) / box.width
    const y = (event.clientY - box.top) / box.height
    move(index, () => ({ x, y }))
  }
  const press = (event: KeyboardEvent, index: number) => {
    // Other keys, such as Tab and Enter, are left to the browser, so the handles can still be
    // passed through and the dialog used.
    const step = Object.hasOwn(steps, event.key) ? steps[event.key] : undefined
    if (!step) return
    // Otherwise the arrow keys could scroll the dialog as well.
    event.preventDefault()
    // Half a percent of the picture for each press: 0.16 goes to 0.165 with the right arrow.
    move(index, ({ x, y }) => ({ x: x + step[0] / 200, y: y + step[1] / 200 }))
  }
  const align = () => {
    // The target takes its proportions from the diagram, with five pixels for each unit of its
    // size.
    const { width, height } = sheetSizes[diagram]
    const scan =
      picture.current && stretchScan(picture.current, corners, { width: width * 5, height: height * 5 })
    // Without a result the dialog stays open with its corners, so they can be moved and applied
    // again.
    if (scan) onAlign(scan)
    else setProblem(t('scratchSheet.scan.flat', 'The corners lie on one line. Move them apart.'))
  }
  return (
    <Dialog
      isOpen
      width={760}
      title={t('scratchSheet.scan.title', 'Align the scan')}
      description={t('scratchSheet.scan.hint', 'Drag the four corners to those of the drawing on the scan.')}
      onClose={onClose}
      onSubmit={align}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button type="submit" variant="primary">
            {t('scratchSheet.scan.apply', 'Lay over drawing')}
          </Button>
        </>
      }
    >
      <div className="scan-aligner">
        <img
          ref={picture}
          src={photo}
          alt={t('scratchSheet.scan.photo', 'Scanned sheet')}
          draggable={false}
        />
        <svg viewBox="0 0 1 1" preserveAspectRatio="none" aria-hidden="true">
          <polygon points={corners.map(({ x, y }) => `${x},${y}`).join(' ')} />
        </svg>
        {corners.map(({ x, y }, index) => (
          <button
            key={names[index]}
            type="button"
            aria-label={names[index]}
            style={{ left: `${x * 100}%`, top: `${y * 100}%` }}
            onPointerDown={(event) => event.currentTarget.setPointerCapture(event.pointerId)}
            onPointerMove={(event) => drag(event, index)}
            onKeyDown={(event) => press(event, index)}
          />
        ))}
      </div>
      <InlineErrorMessage message={problem} />
    </Dialog>
  )
}
