/*
 * Draws one pin of a sketch with Konva: a filled circle, a dashed ring while it is selected, and a
 * label if there is one. The position is stored in pixels of the picture and multiplied by
 * `scale`, while circle and text keep their size.
 */
import type Konva from 'konva/lib/Core'
import { Circle, Group, Text } from 'react-konva/lib/ReactKonvaCore'
import type { SketchMark } from '@/data/records/project-sections/productionHub'
import { pinRadius, sketchRed } from './sketchLook'

interface SketchPinProps {
  pin: SketchMark & { type: 'pin' }
  index: number
  /** How many pixels of the drawing one of the picture is. */
  scale: number
  draggable: boolean
  selected: boolean
  onSelect: () => void
  /**
   * The node's position is in pixels of the drawing. Divided by `scale` it is back in those of the
   * picture: 100 at a scale of 0.5 is 200.
   */
  onDragEnd: (index: number, node: Konva.Node) => void
}

export function SketchPin({ pin, index, scale, draggable, selected, onSelect, onDragEnd }: SketchPinProps) {
  const { x, y, color = sketchRed, label } = pin
  return (
    <Group
      name="sketch-pin"
      pinIndex={index}
      x={x * scale}
      y={y * scale}
      draggable={draggable}
      onPointerDown={onSelect}
      onDragEnd={({ target }) => onDragEnd(index, target)}
    >
      {selected && <Circle radius={pinRadius + 5} stroke={color} strokeWidth={2} dash={[4, 3]} />}
      <Circle radius={pinRadius} fill={color} stroke="#ffffff" strokeWidth={2} />
      {label && (
        <Text
          x={pinRadius + 3}
          y={-7}
          text={label}
          fontSize={12}
          fontStyle="bold"
          fill={color}
          stroke="#ffffff"
          strokeWidth={0.5}
        />
      )}
    </Group>
  )
}
