import type { RefObject } from 'react'
import type { Quad } from '@/data/scanner'

interface QuadOutlineProps {
  /** Corners of the paper in pixels of the video, which fills its place in the same way. */
  quad: Quad | null
  video: RefObject<HTMLVideoElement | null>
}

export function QuadOutline({ quad, video }: QuadOutlineProps) {
  if (!quad || !video.current) return null
  const { videoWidth, videoHeight } = video.current
  return (
    <svg className="outline" viewBox={`0 0 ${videoWidth} ${videoHeight}`} aria-hidden="true">
      <polygon points={quad.map(({ x, y }) => `${x},${y}`).join(' ')} />
    </svg>
  )
}
