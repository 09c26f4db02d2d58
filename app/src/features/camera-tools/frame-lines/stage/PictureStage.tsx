/*
 * Measures the room that the layout gives and puts a box in the shape of the picture into it, as
 * large as fits. The children are a function that gets the scale, and it runs again with a new one
 * whenever the observer reports another size.
 */
import { type CSSProperties, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import type { PictureSize } from '@/data/framelines'
import './PictureStage.css'

interface PictureStageProps {
  size: PictureSize
  /** Gets how many pixels of the screen one of the picture takes. */
  children: (scale: number) => ReactNode
}

/** Shows the picture as large as there is room for it. */
export function PictureStage({ size: { width, height }, children }: PictureStageProps) {
  const stage = useRef<HTMLDivElement>(null)
  const [room, setRoom] = useState({ width: 0, height: 0 })
  useLayoutEffect(() => {
    const element = stage.current
    if (!element) return
    const measure = () => setRoom({ width: element.clientWidth, height: element.clientHeight })
    // Measured once by hand before the first paint, so the picture doesn't wait for the observer.
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  // The tighter side decides: 800 × 600 of room for 4000 × 2000 gives 0.2 and a box of 800 × 400.
  // Until the room is measured the scale is 0 and no picture is rendered.
  const scale = Math.min(room.width / width, room.height / height)
  return (
    <div className="picture-stage" style={{ '--shape': width / height } as CSSProperties}>
      <div ref={stage}>
        {scale > 0 && (
          <div className="picture" style={{ width: width * scale, height: height * scale }}>
            {children(scale)}
          </div>
        )}
      </div>
    </div>
  )
}
