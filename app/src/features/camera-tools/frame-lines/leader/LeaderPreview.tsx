/*
 * Draws the leader on a canvas, at the scale that `PictureStage` hands to its child. `useLeader`
 * derives what to draw from the setup, and `drawLeader` paints it in the coordinates of the full
 * picture.
 */
import { useEffect, useRef } from 'react'
import type { SensorMode } from '@/data/devices'
import { drawLeader, type Leader, type LeaderPictures } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import type { FrameLineSetup } from '../frameLineSetup'
import { PictureStage } from '../stage/PictureStage'
import { useLeader } from './useLeader'

interface LeaderPreviewProps {
  setup: FrameLineSetup
  mode: SensorMode
  pictures: LeaderPictures
}

/** The leader itself, only smaller. */
export function LeaderPreview({ setup, mode, pictures }: LeaderPreviewProps) {
  const leader = useLeader(setup, mode)
  return (
    <PictureStage size={leader.size}>
      {(scale) => <Drawing leader={leader} pictures={pictures} scale={scale} />}
    </PictureStage>
  )
}

interface DrawingProps {
  leader: Leader
  pictures: LeaderPictures
  scale: number
}

function Drawing({ leader, pictures, scale }: DrawingProps) {
  const { t } = useTranslation()
  const canvas = useRef<HTMLCanvasElement>(null)
  // Canvas pixels per leader pixel. At a scale of 0.25 on a display with ratio 2 this is 0.5, so a
  // width of 4000 needs a canvas of 2000.
  const fine = scale * (window.devicePixelRatio || 1)
  const { width, height } = leader.size
  // Has no dependency list on purpose of freshness: a new canvas width or height empties the
  // canvas, so it is painted again after every render.
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      const surface = canvas.current?.getContext('2d')
      if (!surface) return
      // Replaces the former transform instead of adding to it, so repeated drawing doesn't shrink
      // the picture. It must come before `clearRect`, whose measures are leader pixels.
      surface.setTransform(fine, 0, 0, fine, 0, 0)
      surface.clearRect(0, 0, width, height)
      drawLeader(surface, leader, pictures)
    })
    // Drops a frame that is still waiting, so several quick renders lead to one drawing.
    return () => cancelAnimationFrame(frame)
  })
  // A canvas has no text for screen readers, so the drawn words become its label. Absent titles
  // are filtered out.
  const said = [leader.title, ...leader.subtitle, ...leader.facts].map((text) => text?.text).filter(Boolean)
  return (
    <canvas
      ref={canvas}
      width={Math.round(width * fine)}
      height={Math.round(height * fine)}
      role="img"
      aria-label={t('frameLineComposer.leaderPreview', 'Leader: {words}', { words: said.join(', ') })}
    />
  )
}
