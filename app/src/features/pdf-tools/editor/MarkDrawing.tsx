/*
 * Draws one mark as SVG inside the given box rather than the mark's own, so that it follows a drag
 * before the change is stored.
 */
import { ascent, type Box, lineHeight, type Mark, markerOpacity, pathOf } from '@/data/pdf-tools'
import { useMarkFont } from '../watermark/useMarkFont'

/** A mark as the file will have it, in points of the page. */
export function MarkDrawing({ mark, box }: { mark: Mark; box: Box }) {
  const font = useMarkFont(400)
  if (mark.kind === 'picture') return <image href={mark.url} {...sizeOf(box)} preserveAspectRatio="none" />
  if (mark.kind === 'text') {
    // Letters grow with the height of the box: size 12 in a mark 20 high becomes 18 when the box
    // is 30 high.
    const size = (mark.size * box.height) / mark.height
    return (
      <text fontFamily={font} fontSize={size} fill={mark.color} style={{ whiteSpace: 'pre' }}>
        {mark.text.split('\n').map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a line is its place
          <tspan key={index} x={box.x} y={box.y + size * (ascent + index * lineHeight)}>
            {line}
          </tspan>
        ))}
      </text>
    )
  }
  const path = pathOf({ ...mark, ...sizeOf(box) })
  if (mark.kind === 'cover') return <path d={path} fill="white" />
  return (
    <path
      d={path}
      fill="none"
      stroke={mark.color}
      strokeWidth={mark.thickness}
      strokeLinecap="round"
      strokeLinejoin="round"
      opacity={mark.kind === 'marker' ? markerOpacity : undefined}
    />
  )
}

/**
 * Picks the four numbers alone, as a box may be a whole mark whose other fields mustn't reach the
 * element.
 */
const sizeOf = ({ x, y, width, height }: Box) => ({ x, y, width, height })
