import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { detectAndWarpPaper, findPaperInPhoto, type Point, type Quad } from '@/data/scanner'
import { useTranslation } from '@/i18n'
import { FilePicture } from '../shell/FilePicture'
import { CornerAdjustBar } from './CornerAdjustBar'

const wholePhoto: Quad = [
  { x: 0.04, y: 0.04 },
  { x: 0.96, y: 0.04 },
  { x: 0.96, y: 0.96 },
  { x: 0.04, y: 0.96 },
]
const arrows: Readonly<Record<string, Point>> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
}
const within = (value: number) => Math.min(1, Math.max(0, value))

interface CornerAdjustProps {
  photo: Blob
  corners: Quad | undefined
  onApply: (sheet: Blob, corners: Quad) => void
  onRetake: () => void
}

/** The photo with the corners of its sheet, to drag or to move by keys. */
export function CornerAdjust({ photo, corners, onApply, onRetake }: CornerAdjustProps) {
  const { t } = useTranslation()
  const frame = useRef<HTMLDivElement>(null)
  const [found, setFound] = useState<Quad>(corners ?? wholePhoto)
  const [quad, setQuad] = useState<Quad>(found)
  const [isApplying, setIsApplying] = useState(false)
  useEffect(() => {
    if (corners) return
    let isGone = false
    // The whole photo stays chosen where no outline of a paper is found.
    const show = (next: Quad | null) => {
      if (isGone || !next) return
      setFound(next)
      setQuad(next)
    }
    findPaperInPhoto(photo).then(show, () => {})
    return () => {
      isGone = true
    }
  }, [photo, corners])

  const move = (index: number, to: Point) =>
    setQuad((before) => before.with(index, { x: within(to.x), y: within(to.y) }) as Quad)
  const drag = (index: number, event: PointerEvent<HTMLButtonElement>) => {
    const box = frame.current?.getBoundingClientRect()
    if (!box || !event.currentTarget.hasPointerCapture(event.pointerId)) return
    move(index, { x: (event.clientX - box.left) / box.width, y: (event.clientY - box.top) / box.height })
  }
  const nudge = (index: number, event: KeyboardEvent) => {
    const arrow = arrows[event.key]
    const corner = quad[index]
    if (!arrow || !corner) return
    event.preventDefault()
    const step = event.shiftKey ? 0.02 : 0.004
    move(index, { x: corner.x + arrow.x * step, y: corner.y + arrow.y * step })
  }
  const apply = async () => {
    setIsApplying(true)
    const sheet = await detectAndWarpPaper(photo, { corners: quad })
    setIsApplying(false)
    onApply(sheet, quad)
  }
  return (
    <div className="corner-adjust">
      <div ref={frame} className="photo">
        <FilePicture file={photo} />
        <svg viewBox="0 0 1 1" preserveAspectRatio="none" aria-hidden="true">
          <polygon points={quad.map(({ x, y }) => `${x},${y}`).join(' ')} />
        </svg>
        {quad.map(({ x, y }, index) => (
          <button
            // biome-ignore lint/suspicious/noArrayIndexKey: a sheet has four corners, always in this order
            key={index}
            type="button"
            className="corner"
            aria-label={t('documentScanner.adjust.corner', 'Corner {number}', { number: index + 1 })}
            style={{ left: `${x * 100}%`, top: `${y * 100}%` }}
            onPointerDown={(event) => event.currentTarget.setPointerCapture(event.pointerId)}
            onPointerMove={(event) => drag(index, event)}
            onKeyDown={(event) => nudge(index, event)}
          />
        ))}
      </div>
      <CornerAdjustBar
        isApplying={isApplying}
        onReset={() => setQuad(found)}
        onRetake={onRetake}
        onApply={() => void apply()}
      />
    </div>
  )
}
