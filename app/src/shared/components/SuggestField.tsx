import { type ReactNode, useState } from 'react'
import { rankMatches } from '@/shared/utils/searchUtils'
import { Field } from './Field'
import { TypeaheadInput } from './TypeaheadInput'

interface SuggestFieldProps {
  label: string
  /** Stands at the end of the label, as in every field. */
  labelEnd?: ReactNode
  hint?: ReactNode
  value: string | undefined
  options: readonly string[]
  /** What else finds an option, such as other names for the same; without it only its own text does. */
  namesOf?: (option: string) => readonly string[]
  onChange: (value: string) => void
  placeholder?: string
  className?: string
}

/** A text with usual answers at hand. */
export function SuggestField({
  label,
  labelEnd,
  hint,
  value = '',
  options,
  namesOf = (option) => [option],
  onChange,
  placeholder,
  className,
}: SuggestFieldProps) {
  // A field that holds an answer offers the others too, until somebody types.
  const [isTyping, setIsTyping] = useState(false)
  const fitting = isTyping ? rankMatches(options, value, namesOf) : options
  return (
    <Field label={label} labelEnd={labelEnd} hint={hint} className={className}>
      {(control) => (
        <TypeaheadInput
          {...control}
          aria-label={label}
          placeholder={placeholder}
          value={value}
          suggestions={fitting.slice(0, 12).map((name) => ({ id: name, name }))}
          onChange={(text) => {
            setIsTyping(true)
            onChange(text)
          }}
          onSelect={({ name }) => {
            setIsTyping(false)
            onChange(name)
          }}
          onBlur={() => setIsTyping(false)}
        />
      )}
    </Field>
  )
}
