/*
 * Lays a button over each field of a page, so that a press on the page leads to the field. Places
 * are percentages of the page and thus hold at any size on the screen. The buttons are hidden from
 * keyboard and screen readers.
 */
import { classNames } from '@/shared/utils/classNames'
import type { PageShape } from '../shell/LargePage'
import type { FormField } from './readFields'
import './FieldSpots.css'

interface FieldSpotsProps {
  fields: readonly FormField[]
  /** What was filled in since the file was opened, by the fields' names. */
  typed: ReadonlyMap<string, readonly string[]>
  current: string | null
  shape: PageShape
  onPress: (field: FormField) => void
}

/** Where the fields stand on a page, with what was typed. The keyboard goes through their list instead. */
export const FieldSpots = ({ fields, typed, current, shape, onPress }: FieldSpotsProps) =>
  fields.map((field) => {
    const { name, kind, box, options } = field
    // Undefined means untouched, and nothing is drawn over the page then. An empty list means that
    // the field was cleared, and still marks the spot as typed.
    const values = typed.get(name)
    const words = kind === 'check' ? values?.map(() => '✓') : values
    // Files store a choice by its value, but people know its label. Free text matches no option
    // and is shown as it is.
    const shown = words?.map((value) => options.find((option) => option.value === value)?.label ?? value)
    const percent = (part: number, whole: number) => `${(part / whole) * 100}%`
    return (
      <button
        key={name}
        type="button"
        tabIndex={-1}
        aria-hidden="true"
        className={classNames('field-spot', name === current && 'is-current', values && 'is-typed')}
        style={{
          left: percent(box.x, shape.width),
          top: percent(box.y, shape.height),
          width: percent(box.width, shape.width),
          height: percent(box.height, shape.height),
        }}
        onClick={() => onPress(field)}
      >
        {shown && (
          <svg viewBox={`0 0 ${box.width} ${box.height}`} aria-hidden="true">
            <text x={2} y={kind === 'area' ? 11 : box.height / 2 + 3.5} fontSize={Math.min(10, box.height)}>
              {shown.join(', ')}
            </text>
          </svg>
        )}
      </button>
    )
  })
