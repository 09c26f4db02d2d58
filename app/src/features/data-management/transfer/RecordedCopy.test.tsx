/*
 * Renders a safe card's recorded copy with and without a network and expects the line with the
 * last news only without one.
 */
import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Offload } from '@/data/records/offloads'
import type { DayCard } from '@/data/records/shootingDays'
import { RecordedCopy } from './RecordedCopy'

it.each([
  [true, 0],
  [false, 1],
])('says of a safe card how old that news is where nobody hears more (network: %s)', (isOnline, lines) => {
  // The flag is a read-only accessor, so its getter is replaced, and that before rendering reads
  // it.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline)
  const offload = {
    id: 'copy',
    updatedAt: '2027-01-02T07:31:00Z',
    verificationIssues: [],
  } as unknown as Offload
  const card = { id: 'one', kind: 'camera', cameraLetter: 'A', cardLabel: 'A001' } as DayCard
  const current = { card, standing: 'safe' as const, offload, drives: new Map(), copyCount: 2 }
  render(<RecordedCopy current={current} offload={offload} drives={[]} isSilent={false} />)
  expect(screen.getByText('A001 can be formatted')).toBeDefined()
  // The query variant returns an empty list where the get variant would throw, and no line is a
  // valid outcome here.
  expect(screen.queryAllByText(/^Last news: /)).toHaveLength(lines)
})
