/*
 * Renders the view by case and compares the sums in two headers that differ in nothing but one
 * missing weight.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { gapsOf } from '@/data/carnet'
import { CarnetList } from './CarnetList'
import type { CarnetPacking } from './useCarnetPacking'

const row = (id: string, weight_kg?: number) => {
  const fields = { id, name: id, quantity: 1, replacement_value: 500, weight_kg }
  return { ...fields, position: 1, gaps: gapsOf(fields) }
}
/**
 * The totals are fixed for both cases: 10.5 kg is the case's 2 plus the camera's 8.5, and the
 * second case repeats it although its battery has no weight.
 */
const packed = (id: string, inside: ReturnType<typeof row>) => ({
  id,
  row: row(id, 2),
  contents: [inside],
  totals: { totalWeightKg: 10.5, totalDeclaredValue: 1000, itemCount: 2 },
})

it('tells that a case is heavier where something in it was never weighed', () => {
  // Both items have a value, so "at least" may stand before the weight only.
  const cases = [packed('Case 1', row('Camera', 8.5)), packed('Case 2', row('Battery'))]
  const packing = { rows: [], cases } as unknown as CarnetPacking
  render(<CarnetList packing={packing} view="cases" onOpen={() => {}} onPack={() => {}} />)
  expect(screen.getByText('10.5 kg · 1,000 €')).toBeDefined()
  expect(screen.getByText('at least 10.5 kg · 1,000 €')).toBeDefined()
})
