import {
  hearsRadio,
  inferFizPortLabel,
  lensControlChain,
  needsMotorController,
  pickCameraFizConnector,
} from '@/data/devices'
import type { CameraPackage, DeviceCatalog } from '@/types'
import type { DiagramConnector, Point } from './connectionDiagramUtils'

type Catalog = DeviceCatalog | null | undefined

/** A device in its column and row; the camera stands in column 1, row 0. */
export interface PlacedDevice extends Point {
  id: string
  name: string
}

export interface LensControlGraph {
  devices: PlacedDevice[]
  connectors: DiagramConnector[]
}

/** The rows below the camera, where a cable can go on to its neighbour. */
const cabledSpots: readonly Point[] = [
  { x: 1, y: 2 },
  { x: 2, y: 2 },
  { x: 2, y: 3 },
  { x: 1, y: 3 },
  { x: 0, y: 3 },
]
const spotOf = (index: number): Point => {
  const spot = cabledSpots[index]
  if (spot) return spot
  // All further motors stand in whole rows, each in the other direction.
  const later = index - cabledSpots.length
  const row = Math.floor(later / 3)
  return { x: row % 2 ? 2 - (later % 3) : later % 3, y: 4 + row }
}

/** Hand units stand left of their receiver, the next ones above. */
const handUnitRows = [2, 1, -1]

/** "LBUS (LEMO 4-pin)" is "LBUS" to whoever holds the cable; a port without a name needs no label. */
const portLabel = (port: string): string => (port === 'FIZ Port' ? '' : port.replace(/\s*\(.*\)$/, ''))

const sidesBetween = (from: Point, to: Point): Pick<DiagramConnector, 'fromSide' | 'toSide'> => {
  if (from.y !== to.y) return { fromSide: 'bottom', toSide: 'top' }
  return from.x < to.x ? { fromSide: 'right', toSide: 'left' } : { fromSide: 'left', toSide: 'right' }
}

/** Motors, controllers and hand units, and how they are joined to each other and to the camera. */
export function lensControlGraph(cameraPackage: Partial<CameraPackage>, catalog: Catalog): LensControlGraph {
  const { camera } = cameraPackage
  const { chain, handUnits: radios } = lensControlChain(cameraPackage, catalog)
  const cabled = chain.map((device, index) => ({ ...device, ...spotOf(index) }))
  const connectors: DiagramConnector[] = []

  const [first] = cabled
  if (first && camera) {
    connectors.push({
      from: 'camera',
      to: first.id,
      kind: 'fiz',
      fromSide: 'bottom-left',
      toSide: 'top',
      label: portLabel(pickCameraFizConnector(camera, first.name, first.name, catalog)),
    })
  }

  // Some motors have a single plug: each goes to the controller, while others pass the signal on.
  const hub = cabled.findLast(({ id, isHandUnit }) => id.startsWith('controller') && !isHandUnit)
  const isStar = hub && cabled.some(({ name }) => needsMotorController(name, catalog))
  for (const [index, device] of cabled.entries()) {
    const previous = cabled[index - 1]
    if (!previous) continue
    const from = isStar && !device.id.startsWith('controller') ? hub : previous
    connectors.push({
      from: from.id,
      to: device.id,
      kind: 'fiz',
      ...sidesBetween(from, device),
      label: portLabel(inferFizPortLabel(device.name, catalog)),
    })
  }

  // Without a receiver of its own the camera itself listens to the hand unit.
  const receiver = hub ?? cabled.find(({ name }) => hearsRadio(name))
  const handUnits = radios.map((device, index) => ({
    ...device,
    x: 0,
    y: receiver ? (handUnitRows[index] ?? 1 - index) : -1 - index,
  }))
  const target = receiver?.id ?? (camera && 'camera')
  if (target) {
    for (const { id } of handUnits) {
      connectors.push({
        from: id,
        to: target,
        kind: 'fiz',
        fromSide: 'right',
        toSide: receiver ? 'left' : 'top',
        label: 'RF',
      })
    }
  }
  return { devices: [...handUnits, ...cabled], connectors }
}
