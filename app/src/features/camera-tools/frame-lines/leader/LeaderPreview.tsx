import { useEffect, useRef } from 'react'
import { drawLeader, type Leader, type LeaderPictures } from '@/data/framelines'
import { useTranslation } from '@/i18n'
import { PictureStage } from '../stage/PictureStage'

interface LeaderPreviewProps {
  leader: Leader
  pictures: LeaderPictures
}

/** The leader itself, only smaller. */
export const LeaderPreview = (props: LeaderPreviewProps) => (
  <PictureStage size={props.leader.size}>{(scale) => <Drawing {...props} scale={scale} />}</PictureStage>
)

function Drawing({ leader, pictures, scale }: LeaderPreviewProps & { scale: number }) {
  const { t } = useTranslation()
  const canvas = useRef<HTMLCanvasElement>(null)
  const fine = scale * (window.devicePixelRatio || 1)
  const { width, height } = leader.size
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      const surface = canvas.current?.getContext('2d')
      if (!surface) return
      surface.setTransform(fine, 0, 0, fine, 0, 0)
      surface.clearRect(0, 0, width, height)
      drawLeader(surface, leader, pictures)
    })
    return () => cancelAnimationFrame(frame)
  })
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
