import { CircleAlert } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './Field.css'

export interface FieldProps {
  label?: ReactNode
  /** The accessible name where no label is shown, such as in a row. */
  'aria-label'?: string
  /** A short fact at the right end of the label line, such as a unit or a count. */
  labelEnd?: ReactNode
  hint?: ReactNode
  /** What is wrong and what to do, as one sentence. */
  error?: string | false | null
  className?: string
  /** The name by which a tour finds the field. */
  'data-tour'?: string
}

/** What the control inside a field has to carry. */
export interface FieldControl {
  id: string
  'aria-label'?: string
  'aria-describedby'?: string
  'aria-invalid'?: true
}

/** A field: its label above, the control, and a sentence below. */
export function Field({
  label,
  'aria-label': name,
  labelEnd,
  hint,
  error,
  className,
  'data-tour': tour,
  children,
}: FieldProps & { children: (control: FieldControl) => ReactNode }) {
  const id = useId()
  const note = error || hint
  const control = children({
    id,
    ...(name && { 'aria-label': name }),
    ...(note && { 'aria-describedby': `${id}-note` }),
    ...(error && { 'aria-invalid': true }),
  })
  return (
    <div className={classNames('ui-label', className)} data-tour={tour}>
      {label && (
        <div className="cap">
          <label htmlFor={id}>{label}</label>
          {labelEnd && <span>{labelEnd}</span>}
        </div>
      )}
      {control}
      {note && (
        <p id={`${id}-note`} className={error ? 'ui-field-error' : 'ui-field-hint'}>
          {error && <CircleAlert />}
          {note}
        </p>
      )}
    </div>
  )
}
