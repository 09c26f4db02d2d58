/*
 * Lets somebody mark a picture with pins and freehand lines. The marks belong to the parent: every
 * change builds a new list and hands it to `onChange`, while the tool, the color, the selection
 * and the line being drawn are kept here. Marks are stored in pixels of the picture and multiplied
 * by `scale` for the screen, so they keep their places at any width. Pointer events run through
 * `begin`, `go` and `finish`.
 */
import type Konva from 'konva/lib/Core'
import type { KonvaEventObject } from 'konva/lib/Node'
import 'konva/lib/shapes/Circle'
import 'konva/lib/shapes/Image'
import 'konva/lib/shapes/Line'
import 'konva/lib/shapes/Text'
import { ImageUp, MapPin, Pencil, Undo2 } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { Image, Layer, Line, Stage } from 'react-konva/lib/ReactKonvaCore'
import { readBitmap } from '@/data/cloud-storage/readBitmap'
import type { LocationSketch, SketchMark } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import { lookForPicture } from '@/shared/hooks/storage/lookForPicture'
import { classNames } from '@/shared/utils/classNames'
import { generateId } from '@/shared/utils/generateId'
import { Button, IconButton } from '../Button'
import { DeleteButton } from '../DeleteButton'
import { TextField } from '../TextField'
import { SketchPin } from './SketchPin'
import { lineWidth, sketchColors, sketchRed } from './sketchLook'
import './LocationSketchCapture.css'

// The editor is heavy: it is only ever loaded through `SketchField`.

interface LocationSketchCaptureProps {
  sketch: LocationSketch
  /**
   * Gets the whole list of marks each time, not just the one that changed.
   */
  onChange: (annotations: SketchMark[]) => void
  onReplace: () => void
}

/** Widest on the screen, and until the page has told how much room there is. */
const widest = 560
const narrowest = 320

type Pin = SketchMark & { type: 'pin' }

/** A picture of a place to put pins on and to draw the way in. */
export default function LocationSketchCapture({ sketch, onChange, onReplace }: LocationSketchCaptureProps) {
  const { t } = useTranslation()
  const { annotations } = sketch
  const picture = usePicture(sketch.image)
  const { ref, width } = useRoom()
  const [tool, setTool] = useState<'pin' | 'line'>('pin')
  const [color, setColor] = useState<string>(sketchRed)
  // The pin that is marked in the drawing. A new color applies to it, and its text field takes the
  // focus while it has no label.
  const [selectedId, setSelectedId] = useState<string | null>(null)
  // The line under the pointer as a flat list, x and y in turn, in pixels of the picture. Null
  // means that no line is being drawn.
  const [drawn, setDrawn] = useState<number[] | null>(null)
  // The smaller ratio wins, so the picture fits the width of the page and is never taller than
  // 560. With a width of 560, a picture of 1120 by 840 gets min(0.5, 0.67) = 0.5, and one of 840
  // by 1120 gets 0.5 as well and is 420 wide.
  const scale = picture ? Math.min(width / picture.width, widest / picture.height) : 1
  const pins = annotations.filter((mark): mark is Pin => mark.type === 'pin')

  // Turns a place on the screen back into one on the picture. At a scale of 0.5 a press at 100, 50
  // is stored as 200, 100.
  const pointAt = ({ target }: KonvaEventObject<Event>): [number, number] => {
    const position = target.getStage()?.getPointerPosition() ?? { x: 0, y: 0 }
    return [Math.round(position.x / scale), Math.round(position.y / scale)]
  }
  // The second argument lets the search begin with the pressed node itself, so both the pin's
  // group and the shapes in it count.
  const isOnPin = ({ target }: KonvaEventObject<Event>) =>
    Boolean((target as Konva.Node).findAncestor('.sketch-pin', true))
  // Checks the type as well as the id, so a line never receives the fields of a pin.
  const editPin = (id: string, fields: Partial<Omit<Pin, 'id' | 'type'>>) =>
    onChange(
      annotations.map((mark) => (mark.id === id && mark.type === 'pin' ? { ...mark, ...fields } : mark)),
    )

  const begin = (event: KonvaEventObject<PointerEvent>) => {
    // A press on a pin selects or drags it, and must not put another one on top.
    if (isOnPin(event)) return
    const [x, y] = pointAt(event)
    // A line is only begun here and becomes a mark in `finish`; a pin is added at once.
    if (tool === 'line') return setDrawn([x, y])
    const id = generateId()
    // Selecting the new pin makes its text field take the focus when its row appears, so that a
    // name can be typed straight away.
    setSelectedId(id)
    onChange([...annotations, { id, type: 'pin', x, y, color }])
  }
  const go = (event: KonvaEventObject<PointerEvent>) => {
    // The pointer also moves over the picture when nothing is pressed. `drawn` is null then, and
    // the move is ignored.
    if (drawn) setDrawn([...drawn, ...pointAt(event)])
  }
  const finish = () => {
    // Four numbers are the least that make a line, being two points. A mere tap leaves two numbers
    // and is dropped.
    if (drawn && drawn.length > 3)
      onChange([...annotations, { id: generateId(), type: 'line', points: drawn, color }])
    // Lifting the pointer and leaving the stage both end up here. With the line cleared, the
    // second of them adds nothing.
    setDrawn(null)
  }
  // Draws finished lines and the unfinished one alike. The points are scaled but the thickness is
  // not, so lines look equally strong at any size. They don't listen for the pointer, so a press
  // on a line reaches the picture below it.
  const line = (points: number[], ink: string | undefined, key?: string) => (
    <Line
      key={key}
      points={points.map((value) => value * scale)}
      stroke={ink ?? sketchRed}
      strokeWidth={lineWidth}
      lineCap="round"
      lineJoin="round"
      listening={false}
    />
  )
  return (
    <div className="sketch" ref={ref}>
      <div className="sketch-tools">
        <IconButton
          icon={MapPin}
          label={t('places.sketch.pin', 'Place pins')}
          pressed={tool === 'pin'}
          onClick={() => setTool('pin')}
        />
        <IconButton
          icon={Pencil}
          label={t('places.sketch.line', 'Draw lines')}
          pressed={tool === 'line'}
          onClick={() => setTool('line')}
        />
        <span className="sketch-colors" role="radiogroup" aria-label={t('places.sketch.color', 'Color')}>
          {sketchColors.map((ink) => (
            // biome-ignore lint/a11y/useSemanticElements: a swatch to press, as everywhere in the application
            <button
              key={ink}
              type="button"
              role="radio"
              aria-checked={ink === color}
              aria-label={colorName(ink, t)}
              className={classNames('sketch-color', ink === color && 'is-chosen')}
              style={{ background: ink }}
              onClick={() => {
                // The color is for the marks to come and also for the selected pin. Lines can't be
                // selected, so finished ones keep theirs.
                setColor(ink)
                if (selectedId) editPin(selectedId, { color: ink })
              }}
            />
          ))}
        </span>
        <IconButton
          icon={Undo2}
          label={t('places.sketch.undo', 'Remove the last mark')}
          disabled={!annotations.length}
          onClick={() => onChange(annotations.slice(0, -1))}
        />
        <Button variant="quiet" icon={ImageUp} onClick={onReplace}>
          {t('places.sketch.replace', 'Other picture')}
        </Button>
      </div>
      {picture && (
        <Stage
          width={picture.width * scale}
          height={picture.height * scale}
          className="sketch-stage"
          onPointerDown={begin}
          // The browser would take the focus from the field in which the new pin gets its name.
          onMouseDown={({ evt }) => evt.preventDefault()}
          onPointerMove={go}
          onPointerUp={finish}
          onPointerLeave={finish}
        >
          <Layer>
            <Image image={picture} width={picture.width * scale} height={picture.height * scale} />
            {annotations.map((mark) => mark.type === 'line' && line(mark.points, mark.color, mark.id))}
            {drawn && line(drawn, color)}
            {pins.map((pin, index) => (
              <SketchPin
                key={pin.id}
                pin={pin}
                index={index}
                scale={scale}
                draggable
                selected={pin.id === selectedId}
                onSelect={() => setSelectedId(pin.id)}
                onDragEnd={(_, node) =>
                  editPin(pin.id, { x: Math.round(node.x() / scale), y: Math.round(node.y() / scale) })
                }
              />
            ))}
          </Layer>
        </Stage>
      )}
      {pins.map((pin, index) => (
        <div key={pin.id} className="sketch-pin-row">
          <i style={{ background: pin.color ?? sketchRed }} />
          <TextField
            aria-label={t('places.sketch.label', 'Pin {number}', { number: index + 1 })}
            placeholder={t('places.sketch.labelExample', 'Parking, basecamp, way in')}
            value={pin.label ?? ''}
            autoFocus={pin.id === selectedId && !pin.label}
            onFocus={() => setSelectedId(pin.id)}
            onChange={(label) => editPin(pin.id, { label })}
            autoComplete="off"
          />
          <DeleteButton
            size="sm"
            label={t('places.sketch.removePin', 'Remove pin {number}', { number: index + 1 })}
            onDelete={() => onChange(annotations.filter(({ id }) => id !== pin.id))}
          />
        </div>
      ))}
    </div>
  )
}

/**
 * Names a swatch for screen readers. Every value without a case of its own is called red, so a
 * further color needs a case here.
 */
function colorName(ink: string, t: ReturnType<typeof useTranslation>['t']): string {
  switch (ink) {
    case '#3b82f6':
      return t('places.sketch.blue', 'Blue')
    case '#22c55e':
      return t('places.sketch.green', 'Green')
    case '#f59e0b':
      return t('places.sketch.amber', 'Amber')
    case '#8b5cf6':
      return t('places.sketch.violet', 'Violet')
    case '#ffffff':
      return t('places.sketch.white', 'White')
    default:
      return t('places.sketch.red', 'Red')
  }
}

/** The picture behind a reference; null until it is there. */
function usePicture(reference: string): ImageBitmap | null {
  const [picture, setPicture] = useState<ImageBitmap | null>(null)
  useEffect(() => {
    // Emptied first, so that the former picture doesn't stand under the marks while the next one
    // is read.
    setPicture(null)
    // The place of a picture that can't be read stays empty, and another one can be taken.
    return lookForPicture(reference, readBitmap, setPicture)
  }, [reference])
  return picture
}

/** How wide the drawing can be. */
function useRoom() {
  const ref = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(narrowest)
  useEffect(() => {
    const observer = new ResizeObserver(([entry]) => {
      // Capped here, so the scale never has to deal with more than 560, however wide the page is.
      if (entry) setWidth(Math.min(entry.contentRect.width, widest))
    })
    // The observed element is drawn even while the picture is still missing. That is why observing
    // once, after mounting, is enough.
    if (ref.current) observer.observe(ref.current)
    return () => observer.disconnect()
  }, [])
  return { ref, width }
}
