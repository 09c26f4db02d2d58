import type { CanvasElement, Content as Node } from 'pdfmake/interfaces'
import { measureText } from '../flow/measureText'

export interface Area {
  x: number
  y: number
  width: number
  height: number
}

export const lineColor = '#BFBFBF'

interface Look {
  align?: 'left' | 'center' | 'right'
  size?: number
  bold?: boolean
  color?: string
}

/** Lines, grounds and words, each at its place. */
export class Drawing {
  readonly #shapes: CanvasElement[] = []
  readonly #words: Node[] = []
  /** The size of the usual words, in points. */
  readonly size: number
  constructor(size: number) {
    this.size = size
  }

  add(shape: CanvasElement): void {
    this.#shapes.push('lineWidth' in shape ? shape : { ...shape, lineWidth: 0 })
  }

  line(x1: number, y1: number, x2: number, y2: number, color = lineColor, lineWidth = 0.5): void {
    this.#shapes.push({ type: 'line', x1, y1, x2, y2, lineColor: color, lineWidth })
  }

  /** Writes a line, which begins, ends or has its middle at `x`. */
  write(
    text: string,
    x: number,
    y: number,
    { align = 'left', size = this.size, bold = false, color = '#404040' }: Look = {},
  ): void {
    if (!text.trim()) return
    const shift = { left: 0, center: 0.5, right: 1 }[align] * measureText(text, size, bold)
    this.#words.push({
      text,
      fontSize: size,
      bold,
      color,
      noWrap: true,
      relativePosition: { x: x - shift, y },
    })
  }

  /** The drawing as one piece of this size, with a thin frame. */
  finish(width: number, height: number): Node {
    return {
      unbreakable: true,
      stack: [
        { canvas: this.#shapes, relativePosition: { x: 0, y: 0 } },
        ...this.#words,
        { canvas: [{ type: 'rect', x: 0, y: 0, w: width, h: height, lineColor, lineWidth: 0.5 }] },
      ],
    }
  }
}
