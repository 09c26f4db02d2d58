import { lensMountOf } from '@/data/devices'
import {
  diagramTypeOf,
  diffVersionMarkers,
  findAudit,
  findAuditParent,
  libraryIdOf,
  ownedGearTitle,
} from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { NoteKind } from '@/data/rental'
import { gearCategoryIn, useDevicesById } from '@/shared/hooks/device/useListedGear'

/** The condition sheet of an own lens or monitor at one end of a sub-rental; null for gear that has none. */
export function useConditionAudit(item: OwnedGearItem | undefined, rentalId: string, kind: NoteKind) {
  const devices = useDevicesById()
  const device = item && devices.get(libraryIdOf(item) ?? '')
  const diagram = item && diagramTypeOf(gearCategoryIn(item, device))
  if (!item || !diagram) return null
  const purpose = kind === 'delivery' ? 'pickup_audit' : 'return_audit'
  const sheet = findAudit(item, rentalId, purpose)
  const parent = findAuditParent(item, rentalId, purpose)
  const since = sheet && diffVersionMarkers(parent ?? { markers: [] }, sheet)
  return {
    purpose,
    sheet,
    parent,
    /** Marks that were not there when the gear went out. */
    newMarks: kind === 'return' && since ? since.added.length + since.modified.length : 0,
    diagram,
    name: ownedGearTitle(item, device),
    mount: (device && lensMountOf(device)) ?? '',
  } as const
}
