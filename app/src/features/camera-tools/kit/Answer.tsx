import { CircleCheck, OctagonAlert, TriangleAlert } from 'lucide-react'
import type { CSSProperties, ReactNode } from 'react'
import type { Measure } from '@/data/camera-optics'
import { classNames } from '@/shared/utils/classNames'
import './Answer.css'

interface AnswerProps extends Partial<Measure> {
  /** The figure; without one the sentence says what is missing. */
  value?: string
  /** What the figure is. Phones show it above, and screen readers always read it. */
  label?: string
  verdict?: 'good' | 'near' | 'bad'
  /** A sentence below the figure. */
  children?: ReactNode
}

/** The width of a text, counted in usual letters: points and primes have half of it. */
const widthOf = (text = '') => text.length - (text.match(/[\s.,:′″]/g)?.length ?? 0) / 2

const marks = { good: CircleCheck, near: TriangleAlert, bad: OctagonAlert }

/** The one answer of a tool, as large as it is read from across a camera cart. It shrinks rather than breaks. */
export function Answer({ value, unit, label, verdict, children }: AnswerProps) {
  const Mark = verdict && marks[verdict]
  if (!value) {
    return (
      <p className="tool-answer is-missing" role="status" data-tour="tool-result">
        {children}
      </p>
    )
  }
  const letters = widthOf(value) + widthOf(unit) / 2 + (Mark ? 1.8 : 0)
  return (
    <div className="tool-answer" role="status" aria-live="polite" data-tour="tool-result">
      {label && <p className="label">{label}</p>}
      <p
        className={classNames('value', verdict)}
        style={{ '--letters': Math.max(letters, 4) } as CSSProperties}
      >
        {Mark && <Mark aria-hidden="true" />}
        <span>
          {value}
          {unit && <small> {unit}</small>}
        </span>
      </p>
      {children && <p className="sentence">{children}</p>}
    </div>
  )
}
