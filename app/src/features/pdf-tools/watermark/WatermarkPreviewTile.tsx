import { useId } from 'react'
import type { WatermarkTile } from '@/data/pdf-tools'

export interface MarkLook {
  mode: 'text' | 'image'
  text: string
  color: string
  /** In percent. */
  opacity: number
  rotation: number
}

interface WatermarkPreviewTileProps {
  tile: WatermarkTile
  look: MarkLook
  font: string
  /** The address of the picture, once it is read. */
  picture: string | undefined
}

/** Half the height of capitals: so their middle is the middle of the mark. */
const halfCapital = 0.347

/** One mark in the middle of its part of the page, which cuts it off. */
export function WatermarkPreviewTile({ tile, look, font, picture }: WatermarkPreviewTileProps) {
  const id = useId()
  const { cell, width, height, fontSize } = tile
  const { mode, text, color, opacity, rotation } = look
  const x = cell.x + cell.width / 2
  const y = cell.y + cell.height / 2
  const turn = `rotate(${rotation} ${x} ${y})`
  return (
    <g opacity={opacity / 100} clipPath={`url(#${id})`}>
      <clipPath id={id}>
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
            href={picture}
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
}
