import { type KeyboardEvent, type ReactNode, use, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { InDraft } from '@/shared/contexts/inDraft'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { classNames } from '@/shared/utils/classNames'
import { numberFormat } from '@/shared/utils/numberFormat'
import './Segmented.css'

export interface Segment<Value extends string> {
  value: Value
  label: ReactNode
  count?: number
}

interface SegmentedProps<Value extends string> {
  /** Says what is chosen here, for screen readers. */
  label: string
  /** Null while no segment is chosen. */
  value: Value | null
  onChange: (value: Value) => void
  segments: readonly Segment<Value>[]
  /** Filters of a list: on phones they become a row of pills. */
  pills?: boolean
  className?: string
}

/** Two to five views of one thing; the arrow keys switch. */
export function Segmented<Value extends string>({
  label,
  value,
  onChange,
  segments,
  pills,
  className,
}: SegmentedProps<Value>) {
  const { locale } = useTranslation()
  // In a form it holds a value; elsewhere it chooses what is shown.
  const isOff = use(ReadOnly) && use(InDraft)
  const group = useRef<HTMLDivElement>(null)
  const position = segments.findIndex((segment) => segment.value === value)
  const handleKey = (event: KeyboardEvent) => {
    const steps: Record<string, number> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 }
    const change = steps[event.key]
    if (!change || isOff) return
    event.preventDefault()
    const index = (position + change + segments.length) % segments.length
    const next = segments[index]
    if (!next) return
    onChange(next.value)
    ;(group.current?.children[index] as HTMLElement | undefined)?.focus()
  }
  return (
    <div
      ref={group}
      role="radiogroup"
      data-tour="views"
      aria-label={label}
      className={classNames('ui-segmented', pills && 'pills', className)}
      onKeyDown={handleKey}
    >
      {segments.map((segment, index) => (
        // biome-ignore lint/a11y/useSemanticElements: an input can't hold a label and a count
        <button
          key={segment.value}
          type="button"
          role="radio"
          disabled={isOff}
          aria-checked={segment.value === value}
          tabIndex={index === Math.max(0, position) ? 0 : -1}
          onClick={() => onChange(segment.value)}
        >
          {segment.label}
          {segment.count !== undefined && <small>{numberFormat(locale).format(segment.count)}</small>}
        </button>
      ))}
    </div>
  )
}
