import { useId } from 'react'
import { layOutWatermark } from '@/data/pdf-tools'
import type { PageShape } from '../shell/LargePage'
import { useMarkFont } from './useMarkFont'
import { usePicture } from './usePicture'

interface WatermarkPreviewGridProps {
  /** The options of the tool. */
  values: Readonly<Record<string, unknown>>
  shape: PageShape
}

/** Half the height of capitals: so their middle is the middle of the mark. */
const halfCapital = 0.347

/** The marks where the file will have them. */
export function WatermarkPreviewGrid({ values, shape }: WatermarkPreviewGridProps) {
  const id = useId()
  const font = useMarkFont()
  const { mode, text, color, opacity, rotation, fontSizePx, cols, rows, image } = values as {
    mode: 'text' | 'image'
    text: string
    color: string
    opacity: number
    rotation: number
    fontSizePx: number
    cols: number
    rows: number
    image: File | null
  }
  const picture = usePicture(mode === 'image' ? image : null)
  const count = (value: number) => Math.min(10, Math.max(1, Math.round(value)))
  const settings = { mode, text, fontSizePx, cols: count(cols), rows: count(rows) }
  const tiles = layOutWatermark(settings, shape.width, shape.height, picture?.aspect)
  return tiles.map(({ cell, width, height, fontSize }, index) => {
    const x = cell.x + cell.width / 2
    const y = cell.y + cell.height / 2
    const turn = `rotate(${rotation} ${x} ${y})`
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: a tile is its place
      <g key={index} opacity={opacity / 100} clipPath={`url(#${id}-${index})`}>
        <clipPath id={`${id}-${index}`}>
          <rect {...cell} />
        </clipPath>
        {mode === 'text' ? (
          <text
            x={x}
            y={y + halfCapital * fontSize}
            transform={turn}
            textAnchor="middle"
            fontFamily={font}
            fontWeight={700}
            fontSize={fontSize}
            fill={color}
          >
            {text}
          </text>
        ) : (
          picture && (
            <image
              href={picture.url}
              x={x - width / 2}
              y={y - height / 2}
              width={width}
              height={height}
              transform={turn}
            />
          )
        )}
      </g>
    )
  })
}
