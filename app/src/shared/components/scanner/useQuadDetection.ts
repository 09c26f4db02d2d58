import { type RefObject, useEffect, useState } from 'react'
import { findPaperInFrame, overlapOf, type Quad } from '@/data/scanner'
import {
  evaluateQuadStability,
  looksPerSecond,
  outlinesForLock,
  type QuadStability,
} from './evaluateQuadStability'

interface QuadDetection extends Pick<QuadStability, 'status' | 'lockProgress'> {
  /** Corners of the paper, in pixels of the video. */
  quad: Quad | null
}

/** Longer side of the frames in which the paper is looked for. */
const frameEdge = 480
const start: QuadDetection = { status: 'looking', quad: null, lockProgress: 0 }

/** Follows the hand without trembling; a sheet elsewhere is another one. */
const smooth = (quad: Quad, shown: Quad | null): Quad =>
  shown && overlapOf(quad, shown) > 0.5
    ? (quad.map(({ x, y }, index) => ({
        x: (x + (shown[index]?.x ?? x)) / 2,
        y: (y + (shown[index]?.y ?? y)) / 2,
      })) as Quad)
    : quad

/** The outline of the paper before the camera, and whether it holds still. */
export function useQuadDetection(
  videoRef: RefObject<HTMLVideoElement | null>,
  enabled = true,
  cvReady = false,
): QuadDetection {
  const [detection, setDetection] = useState(start)
  useEffect(() => {
    if (!enabled || !cvReady) return
    let isStopped = false
    let frame = 0
    let lookedAt = 0
    let lockStartedAt: number | null = null
    let recent: (Quad | null)[] = []
    let shown: Quad | null = null

    const look = async (video: HTMLVideoElement) => {
      const { videoWidth, videoHeight } = video
      const scale = Math.min(1, frameEdge / Math.max(videoWidth, videoHeight))
      const width = Math.round(videoWidth * scale)
      const height = Math.round(videoHeight * scale)
      const found = await findPaperInFrame(video, width, height)
      if (isStopped) return
      const now = performance.now()
      lockStartedAt ??= now
      recent = [...recent, found].slice(-outlinesForLock)
      const { status, lockProgress } = evaluateQuadStability(recent, {
        frameArea: width * height,
        lockStartedAt,
        now,
      })
      const quad = found && (found.map(({ x, y }) => ({ x: x / scale, y: y / scale })) as Quad)
      shown = quad && smooth(quad, shown)
      setDetection({ status, quad: shown, lockProgress })
      // Each lock is told once; the next one needs new frames.
      if (status === 'looking') return
      lockStartedAt = now
      recent = []
    }
    const run = (now: number) => {
      const video = videoRef.current
      const isDue = now - lookedAt >= 1000 / looksPerSecond
      const looking = isDue && video?.videoWidth ? look(video) : Promise.resolve()
      if (isDue) lookedAt = now
      void looking.then(() => {
        if (!isStopped) frame = requestAnimationFrame(run)
      })
    }
    frame = requestAnimationFrame(run)
    return () => {
      isStopped = true
      cancelAnimationFrame(frame)
      setDetection(start)
    }
  }, [videoRef, enabled, cvReady])
  return detection
}
