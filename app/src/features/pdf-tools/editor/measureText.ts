import { markFont } from '../watermark/useMarkFont'

let context: CanvasRenderingContext2D | null | undefined

/** The width of the longest line at size 1, in the font that files get. */
export function measureText(text: string, weight: 400 | 700 = 400): number {
  context ??= document.createElement('canvas').getContext('2d')
  if (!context) return text.length / 2
  context.font = `${weight} 100px ${markFont}`
  const pen = context
  return Math.max(...text.split('\n').map((line) => pen.measureText(line).width)) / 100
}
