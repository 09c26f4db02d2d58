/** What can be drawn on, on the page and in a worker. */
export type Surface = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D

/** Draws, and leaves the surface's state as it was before. */
export function onItsOwn(surface: Surface, draw: () => void): void {
  surface.save()
  draw()
  surface.restore()
}

export const fontOf = (size: number, weight = '') => `${weight} ${size}px Helvetica, Arial, sans-serif`.trim()
