import { type PointerEvent as ReactPointerEvent, type RefObject, useEffect, useRef, useState } from 'react'
import type { DiagramLayout, Point } from '@/data/pdf/briefing/diagram'

type Box = DiagramLayout['viewBox']

interface View extends Point {
  zoom: number
}

const whole: View = { x: 0, y: 0, zoom: 1 }
const clamp = (zoom: number) => Math.min(4, Math.max(0.5, zoom))

/** Which part of a drawing is shown. `x` and `y` tell how far its corner is moved from the whole's. */
export function useDiagramView(svg: RefObject<SVGSVGElement | null>, { vbX, vbY, vbW, vbH }: Box) {
  const [view, setView] = useState<View>(whole)
  const drag = useRef<Point | null>(null)
  const viewBox = [vbX + view.x, vbY + view.y, vbW / view.zoom, vbH / view.zoom].join(' ')

  /** Where a pointer is, in the drawing's own measure. */
  const toDrawing = ({ clientX, clientY }: { clientX: number; clientY: number }): Point => {
    const matrix = svg.current?.getScreenCTM()
    if (!matrix) return { x: 0, y: 0 }
    return { x: (clientX - matrix.e) / matrix.a, y: (clientY - matrix.f) / matrix.d }
  }

  /** The point at the given share of the width and height stays where it is. */
  const zoomBy = (factor: number, share: Point = { x: 0.5, y: 0.5 }) =>
    setView(({ x, y, zoom }) => {
      const next = clamp(zoom * factor)
      const gained = 1 / zoom - 1 / next
      return { x: x + vbW * gained * share.x, y: y + vbH * gained * share.y, zoom: next }
    })

  const latestZoom = useRef(zoomBy)
  useEffect(() => {
    latestZoom.current = zoomBy
  })
  useEffect(() => {
    const element = svg.current
    // React listens passively and could not keep the page from zooming as well.
    const onWheel = (event: WheelEvent) => {
      if (!event.ctrlKey && !event.metaKey) return
      event.preventDefault()
      const { left, top, width, height } = (event.currentTarget as Element).getBoundingClientRect()
      latestZoom.current(Math.exp(-event.deltaY / 200), {
        x: (event.clientX - left) / width,
        y: (event.clientY - top) / height,
      })
    }
    element?.addEventListener('wheel', onWheel, { passive: false })
    return () => element?.removeEventListener('wheel', onWheel)
  }, [svg])

  const pan = {
    onPointerDown: (event: ReactPointerEvent<SVGSVGElement>) => {
      // While the whole drawing is in view, a thumb scrolls the page.
      if (event.button !== 0 || (event.pointerType === 'touch' && view === whole)) return
      event.currentTarget.setPointerCapture(event.pointerId)
      drag.current = toDrawing(event)
    },
    onPointerMove: (event: ReactPointerEvent<SVGSVGElement>) => {
      const start = drag.current
      if (!start) return
      const now = toDrawing(event)
      setView((current) => ({ ...current, x: current.x + start.x - now.x, y: current.y + start.y - now.y }))
    },
    onPointerUp: () => {
      drag.current = null
    },
    onPointerCancel: () => {
      drag.current = null
    },
  }

  return { viewBox, pan, toDrawing, zoomBy, showWhole: () => setView(whole), isWhole: view === whole }
}
