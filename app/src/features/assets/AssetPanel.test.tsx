/*
 * Renders the panel for one lens, records a sale through the dialog and checks two results: the
 * disposal is stored in all three cases, and the gear is deleted only when the lens has really
 * gone. Only the case with today's date and no special status expects the deletion.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { getRecord, getRecords } from '@/core/records'
import { getAppState, replaceAppState } from '@/core/state'
import { assetsInBooks, summarizeAssets } from '@/data/billing'
import { isOwnedGearDeleted } from '@/data/owned-gear'
import { fixedAssets } from '@/data/records/fixedAssets'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { toIsoDay } from '@/shared/utils/dates'
import { AssetPanel } from './AssetPanel'

// The last flag is whether the gear record ends up deleted. The lost lens leaves on today's date
// just like the sold one, so its status alone makes the difference.
it.each([
  ['was sold', toIsoDay(), {}, true],
  ['is sold some day', '2099-01-05', {}, false],
  // It may turn up again.
  ['was stolen', toIsoDay(), { status: 'lost' }, false],
])('offers no longer for a shoot what %s', async (_, date, fields, isGone) => {
  const lens: OwnedGearItem = {
    id: 'lens',
    label: 'Velden 85',
    purchase_price: 4200,
    purchase_date: '2024-07-01',
    ...fields,
  }
  // The same lens goes into the app state, which the save writes to, and into `books`, which the
  // panel reads as a prop.
  replaceAppState({ ...getAppState(), ownedGear: [lens], fixedAssets: [] })
  const books = { ownedGear: [lens], fixedAssets: [] }
  const [asset] = assetsInBooks([lens], []).assets
  const [row] = summarizeAssets(books, 2026).rows
  if (!asset || !row) throw new Error('The books lack the lens')
  await act(async () => {
    render(<AssetPanel {...{ asset, row, books }} year={2026} onEdit={() => {}} onClose={() => {}} />)
  })
  fireEvent.click(screen.getByRole('button', { name: 'Record disposal' }))
  fireEvent.change(screen.getByLabelText('Left on'), { target: { value: date } })
  fireEvent.change(screen.getByLabelText('Price without VAT'), { target: { value: '3000' } })
  fireEvent.click(screen.getByRole('button', { name: 'Save' }))
  expect(getRecords(fixedAssets)).toMatchObject([{ disposal: { date, proceedsNet: 3000 } }])
  expect(isOwnedGearDeleted(getRecord(ownedGear, 'lens') as OwnedGearItem)).toBe(isGone)
})
