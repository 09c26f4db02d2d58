/*
 * Checks that an open disposal draft keeps the field edited here and takes over a change to the
 * stored record in another field. The dialog is rendered with a price of 600, its day is changed,
 * and the record then arrives with 650.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { assetsInBooks } from '@/data/billing'
import type { AssetDisposal } from '@/data/records/fixedAssets'
import { DisposalDialog } from './DisposalDialog'

it('takes the price that was corrected elsewhere while its day is changed here', () => {
  const onSave = vi.fn()
  const dialog = (disposal: AssetDisposal) => {
    const dolly = { id: 'dolly', name: 'Dolly', acquisitionCost: 1200, acquisitionDate: '2024-01-10' }
    const [asset] = assetsInBooks([], [{ ...dolly, source: 'manual', usefulLifeYears: 7, disposal }]).assets
    return asset && <DisposalDialog asset={asset} onSave={onSave} onClose={() => {}} />
  }
  const sold = { date: '2026-11-02', reason: 'sold' as const, proceedsNet: 600, vatRate: 19 }
  const { rerender } = render(dialog(sold))
  fireEvent.change(screen.getByLabelText('Left on'), { target: { value: '2026-11-05' } })
  rerender(dialog({ ...sold, proceedsNet: 650 }))
  fireEvent.click(screen.getByText('Save'))
  // The new day and the new price are saved together. The second argument is false because
  // `isListed` was not passed, so there is no gear to delete.
  expect(onSave).toHaveBeenCalledWith({ ...sold, date: '2026-11-05', proceedsNet: 650 }, false)
})
