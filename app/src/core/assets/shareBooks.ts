import { roundMoney } from '@common/money'
import { countUnits, unitDates } from '@/data/owned-gear'
import { type AssetOpening, type FixedAsset, fixedAssets } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { stableId } from '@/shared/utils/stableId'
import { addRecord, getRecord, getRecords, updateRecord } from '../records'

const notesOf = (gearId: string) =>
  getRecords(fixedAssets).filter(
    ({ source, linkedGearItemId, deleted }) => source === 'gear' && linkedGearItemId === gearId && !deleted,
  )

const noteIdOf = ({ id }: FixedAsset, gearId: string) => stableId(`books ${id} of ${gearId}`)

const withOpening = (
  opening: AssetOpening,
  change: (field: 'restbuchwert' | 'accumulatedAfa') => number,
) => ({
  ...opening,
  restbuchwert: roundMoney(change('restbuchwert')),
  accumulatedAfa: roundMoney(change('accumulatedAfa')),
})

/** Units become an item of their own: the value that the books took over for all of them goes along in parts. */
export function shareBooks(whole: OwnedGearItem, apart: OwnedGearItem): void {
  for (const note of notesOf(whole.id)) {
    const { opening } = note
    const takenOver = (item: OwnedGearItem) =>
      unitDates(item).filter((date) => !opening || Number(date.slice(0, 4)) < opening.asOfYear).length
    const share = takenOver(apart) / (takenOver(whole) || countUnits(whole))
    const part = opening && withOpening(opening, (field) => opening[field] * share)
    const id = noteIdOf(note, apart.id)
    const fields = { ...note, id, linkedGearItemId: apart.id, opening: part, deleted: false }
    if (getRecord(fixedAssets, id)) updateRecord(fixedAssets, id, fields)
    else addRecord(fixedAssets, fields)
    if (opening && part) {
      updateRecord(fixedAssets, note.id, {
        opening: withOpening(opening, (field) => opening[field] - part[field]),
      })
    }
  }
}

/** Whether the books say how the item left them, such as a stolen one that the insurer has paid. */
export const hasLeftBooks = (gearId: string): boolean => notesOf(gearId).some(({ disposal }) => disposal)

export function rejoinBooks(wholeId: string, apartId: string): void {
  for (const note of notesOf(wholeId)) {
    const part = getRecord(fixedAssets, noteIdOf(note, apartId))
    const { opening } = note
    if (!part || part.deleted) continue
    const shared = part.opening
    if (opening && shared)
      updateRecord(fixedAssets, note.id, {
        opening: withOpening(opening, (field) => opening[field] + shared[field]),
      })
    updateRecord(fixedAssets, part.id, { deleted: true })
  }
}
