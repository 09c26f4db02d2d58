import { type ComponentProps, useState } from 'react'
import { TextField } from '@/shared/components'

/** While somebody types a year it reads 0002, 0020, 0202. */
const isWhole = (day: string) => day >= '1900'

type DayFieldProps = Omit<ComponentProps<typeof TextField>, 'type' | 'onBlur'>

/**
 * A calendar day ("YYYY-MM-DD"). Half-typed days are kept here until they are whole, and an impossible one
 * gives way to the day before it: the record never loses a date to a slip of the finger.
 */
export function DayField({ value, onChange, ...rest }: DayFieldProps) {
  const [typed, setTyped] = useState<string | null>(null)
  return (
    <TextField
      {...rest}
      type="date"
      value={typed ?? value}
      onChange={(next) => {
        setTyped(isWhole(next) ? null : next)
        if (isWhole(next)) onChange(next)
      }}
      onBlur={({ currentTarget }) => {
        if (typed === '' && value && !currentTarget.validity.badInput) onChange('')
        setTyped(null)
      }}
    />
  )
}
