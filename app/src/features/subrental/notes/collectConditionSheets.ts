import { withSheetScan } from '@/core/owned-gear/conditionSheets'
import { getRecord } from '@/core/records'
import { lensMountOf } from '@/data/devices'
import { diagramTypeOf, findDeliverySheet, libraryIdOf, ownedGearTitle, serialsOf } from '@/data/owned-gear'
import type { PdfDocuments } from '@/data/pdf'
import { ownedGear } from '@/data/records/ownedGear'
import { gearIdOf, type NoteSheet } from '@/data/rental'
import { gearCategoryIn } from '@/shared/hooks/device/useListedGear'
import type { LibraryItem } from '@/types'

/**
 * The condition in which lenses and monitors go out, for the pages behind the delivery note. Behind a closed one stand
 * the sheets of that day.
 */
export async function collectConditionSheets(
  { rental, note, rows }: NoteSheet,
  devices: ReadonlyMap<string, LibraryItem>,
): Promise<PdfDocuments['handoverNote']['sheets']> {
  const ids = new Set(rows.flatMap(({ item, units }) => (units.length && gearIdOf(item)) || []))
  const sheets = [...ids].flatMap((id) => {
    const item = getRecord(ownedGear, id)
    if (!item) return []
    const device = devices.get(libraryIdOf(item) ?? '')
    const diagram = diagramTypeOf(gearCategoryIn(item, device))
    const version = findDeliverySheet(item, rental.id, note.finalizedAt)
    if (!diagram || !version) return []
    return {
      name: ownedGearTitle(item, device),
      serialNumber: serialsOf(item).join(', '),
      assetTag: item.asset_tag,
      diagram,
      mount: (device && lensMountOf(device)) ?? '',
      version,
    }
  })
  return Promise.all(sheets.map(async (sheet) => ({ ...sheet, version: await withSheetScan(sheet.version) })))
}
