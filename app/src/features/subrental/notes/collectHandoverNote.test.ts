import { expect, it } from 'vitest'
import { patchProfile } from '@/core/companies'
import { getRecord } from '@/core/records'
import { closeNote, createSubrental } from '@/core/rental'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { buildNoteSheet } from '@/data/rental'
import { translate as t } from '@/i18n'
import { collectHandoverNote } from './collectHandoverNote'

it('goes on naming on a signed note who lent the gear then', () => {
  const { id } = createSubrental({ items: [{ id: 'lens', name: 'Velden 50', quantity: 1 }] })
  const delivery = { kind: 'delivery' } as const
  const ownerOf = () => {
    const sheet = buildNoteSheet(getRecord(rentalTransactions, id) as RentalTransaction, delivery, new Map())
    return collectHandoverNote(delivery, sheet, t).owner.name
  }
  patchProfile({ companyName: 'Tilda Arens' })
  closeNote(id, delivery, undefined)
  patchProfile({ companyName: 'Arens Verleih GmbH' })
  expect(ownerOf()).toBe('Tilda Arens')
})
