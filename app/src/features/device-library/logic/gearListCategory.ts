import { gearListPlaceOf } from '@/data/devices'
import { withRowsInPlace } from '@/data/projects'
import { generateId } from '@/shared/utils/generateId'
import type { LibraryItem, Project } from '@/types'

/** The project with new rows for the devices, each in the section where it belongs. */
export const withDevices = (project: Project, devices: readonly LibraryItem[], quantity: number): Project =>
  withRowsInPlace(
    project,
    devices.map((device) => ({
      place: gearListPlaceOf(device),
      row: {
        id: generateId(),
        name: device.name,
        quantity,
        details: device.details ?? '',
        notes: '',
        status: 'needed',
        providerAssignments: [],
        deviceLibraryItemId: device.id,
      },
    })),
  )
