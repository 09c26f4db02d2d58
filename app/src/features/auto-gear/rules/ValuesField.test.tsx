/*
 * Checks which value becomes a chip when a typed word is confirmed with Enter or by leaving the
 * field.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { ValuesField } from './ValuesField'

const scenarios = ['Indoor', 'Outdoor', 'Extreme cold (snow)']

/**
 * `ValuesField` leaves its values to the parent, so this small parent holds them; without it no
 * chip would appear.
 */
function Form() {
  const [values, setValues] = useState<string[]>([])
  return <ValuesField label="Scenario" values={values} onChange={setValues} choices={scenarios} />
}

// "cold" fits one scenario and becomes it; "door" fits both Indoor and Outdoor, so leaving the
// field keeps the word.
it.each([
  ['cold', 'Enter', 'Extreme cold (snow)'],
  ['cold', 'leaving the field', 'Extreme cold (snow)'],
  ['door', 'leaving the field', 'door'],
  ['Glacier', 'Enter', 'Glacier'],
])(
  'takes "%s" by %s as what it means: a rule for a word that nobody offers applies to nothing',
  (typed, by, value) => {
    render(<Form />)
    const field = screen.getByRole('combobox', { name: 'Scenario' })
    fireEvent.change(field, { target: { value: typed } })
    if (by === 'Enter') fireEvent.keyDown(field, { key: 'Enter' })
    else fireEvent.blur(field)
    // The label of the chip's remove button tells which value was stored.
    expect(screen.getByRole('button', { name: `Remove ${value}` })).toBeDefined()
  },
)
