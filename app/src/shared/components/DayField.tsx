import { type ComponentProps, useRef, useState } from 'react'
import { TextField } from '@/shared/components'

/** Whether a day is typed to its end. A year on its way reads 0002, 0020, 0202; with a slip of the finger 20277. */
const isWhole = (day: string) => day >= '1900' && day.length === 'YYYY-MM-DD'.length

/** The last day that can be entered: without one, browsers take years of six digits. */
const lastDay = '9999-12-31'

/**
 * Keeps the parts of a day that are typed. While one of them is empty the field has no value, and told so, React would
 * empty the others in Firefox.
 */
function keepParts(input: HTMLInputElement | null) {
  const stop = (event: Event) => {
    if (input?.validity.badInput) event.stopPropagation()
  }
  input?.addEventListener('input', stop)
  input?.addEventListener('change', stop)
}

type DayFieldProps = Omit<ComponentProps<typeof TextField>, 'ref' | 'type' | 'onFocus' | 'onBlur'>

/**
 * A calendar day ("YYYY-MM-DD"). Half-typed days are kept here until they are whole, and one that does not
 * exist gives way to the day that stood there: the record never loses a date to a slip of the finger.
 */
export function DayField({ value: given, onChange, max = lastDay, ...rest }: DayFieldProps) {
  const value = given ?? ''
  const [typed, setTyped] = useState<string | null>(null)
  const before = useRef(value)
  return (
    <TextField
      {...rest}
      ref={keepParts}
      type="date"
      max={max}
      value={typed ?? value}
      onFocus={() => {
        before.current = value
      }}
      onChange={(next) => {
        setTyped(isWhole(next) ? null : next)
        if (isWhole(next)) onChange(next)
      }}
      onBlur={({ currentTarget }) => {
        if (currentTarget.validity.badInput) {
          onChange(before.current)
          currentTarget.value = before.current
        } else if (!currentTarget.value && value) onChange('')
        setTyped(null)
      }}
    />
  )
}
