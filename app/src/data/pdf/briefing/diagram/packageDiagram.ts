import {
  deviceNumber,
  deviceValue,
  fizDeviceNeedsExternalPower,
  formatWatts,
  getPowerInputPort,
  inferFizPortLabel,
  packagePower,
  pickCameraFizConnector,
  resolveCatalogDevice,
} from '@/data/devices'
import { isRecord, ownValue } from '@/shared/utils/plain'
import type { CameraPackage, CatalogDevice, DeviceCatalog } from '@/types'
import type { DiagramConnector, DiagramNode, NodePositions, NodeSide, Point } from './connectionDiagramUtils'

type Catalog = DeviceCatalog | null | undefined

export interface PackageDiagram {
  nodes: DiagramNode[]
  connectors: DiagramConnector[]
  /** Where the nodes stand until somebody moves them. */
  positions: NodePositions
}

const column = 310
const row = 130
const chainColumns = 3

/** The devices of a camera package and how power, picture and lens control run between them. */
export function buildPackageDiagram(
  cameraPackage: Partial<CameraPackage>,
  catalog: Catalog,
  tape?: DiagramNode['tape'],
): PackageDiagram {
  const nodes: DiagramNode[] = []
  const connectors: DiagramConnector[] = []
  const positions: Record<string, Point> = {}
  const watts = new Map(
    packagePower(cameraPackage, catalog).devices.map((device) => [device.name, device.watts]),
  )
  const place = (id: string, label: string, x: number, y: number, node: Partial<DiagramNode> = {}) => {
    const draw = watts.get(label)
    nodes.push({
      id,
      label,
      detail: draw === undefined ? undefined : `${formatWatts(draw)} W`,
      ...node,
    })
    positions[id] = { x: x * column, y: y * row }
  }

  const { camera, battery, monitor, wirelessTransmitter: transmitter } = cameraPackage
  const cameraDevice = resolveCatalogDevice(catalog, 'cameras', camera)
  if (battery) {
    const capacity = deviceNumber(resolveCatalogDevice(catalog, 'batteries', battery), 'capacity')
    place('battery', battery, 0, 0, { detail: capacity ? `${capacity} Wh` : undefined })
  }
  if (camera) {
    place('camera', camera, 1, 0, { tape })
    if (battery)
      connectors.push({
        from: 'battery',
        to: 'camera',
        kind: 'power',
        fromSide: 'right',
        toSide: 'left',
        label: getPowerInputPort(cameraDevice),
      })
  }

  // Power leaves the camera sideways and reaches a device from the camera's height; the picture takes the outer way.
  const addVideoDevice = (id: string, name: string, device: CatalogDevice | undefined, isAbove: boolean) => {
    place(id, name, 2, isAbove ? -1 : 1)
    if (!camera) return
    connectors.push(
      {
        from: 'camera',
        to: id,
        kind: 'power',
        fromSide: 'right',
        toSide: isAbove ? 'bottom' : 'top',
        label: getPowerInputPort(device),
      },
      {
        from: 'camera',
        to: id,
        kind: 'video',
        fromSide: isAbove ? 'top' : 'bottom-right',
        toSide: 'left',
        label: videoPort(cameraDevice, device),
      },
    )
  }
  if (monitor) addVideoDevice('monitor', monitor, resolveCatalogDevice(catalog, 'monitors', monitor), true)
  if (transmitter)
    addVideoDevice('transmitter', transmitter, resolveCatalogDevice(catalog, 'video', transmitter), false)

  const { cabled, radio } = lensControl(cameraPackage, catalog)
  radio.forEach((name, index) => {
    const id = `handUnit-${index}`
    place(id, name, index, -1)
    if (camera && index < 2)
      connectors.push({
        from: id,
        to: 'camera',
        kind: 'fiz',
        fromSide: index ? 'bottom' : 'right',
        toSide: 'top',
        label: 'RF',
      })
  })
  cabled.forEach(({ id, name }, index) => {
    const previous = cabled[index - 1]
    if (!previous) {
      place(id, name, 0, 1)
      if (camera)
        connectors.push({
          from: 'camera',
          to: id,
          kind: 'fiz',
          fromSide: 'bottom-left',
          toSide: 'right',
          label: portLabel(pickCameraFizConnector(camera, name, name, catalog)),
        })
      if (battery && needsOwnCable(name, catalog))
        connectors.push({ from: 'battery', to: id, kind: 'power', fromSide: 'bottom', toSide: 'top' })
      return
    }
    const spot = chainSpot(index - 1)
    place(id, name, spot.x, spot.y)
    connectors.push({
      from: previous.id,
      to: id,
      kind: 'fiz',
      ...chainSides(positions[previous.id] as Point, positions[id] as Point),
      label: portLabel(inferFizPortLabel(name, catalog)),
    })
  })
  return { nodes, connectors, positions }
}

/** "LBUS (LEMO 4-pin)" is "LBUS" to whoever holds the cable; a port without a name needs no label. */
const portLabel = (port: string): string => (port === 'FIZ Port' ? '' : port.replace(/\s*\(.*\)$/, ''))

/** Lens control runs from device to device, in rows that turn at their end. */
function chainSpot(index: number): Point {
  const line = Math.floor(index / chainColumns)
  const step = index % chainColumns
  return { x: line % 2 ? chainColumns - 1 - step : step, y: 2 + line }
}

const chainSides = (from: Point, to: Point): { fromSide: NodeSide; toSide: NodeSide } => {
  if (from.y !== to.y) return { fromSide: 'bottom', toSide: 'top' }
  return from.x < to.x ? { fromSide: 'right', toSide: 'left' } : { fromSide: 'left', toSide: 'right' }
}

function lensControl(cameraPackage: Partial<CameraPackage>, catalog: Catalog) {
  const { fizControllers = [], fizMotors = [], distanceSensor } = cameraPackage
  const isRadio = (name: string) =>
    !!resolveCatalogDevice(catalog, 'fiz.handUnits', name) && !fizDeviceNeedsExternalPower(name, catalog)
  const named = (prefix: string, names: readonly string[]) =>
    names.filter(Boolean).map((name, index) => ({ id: `${prefix}-${index}`, name }))
  return {
    radio: fizControllers.filter((name) => name && isRadio(name)),
    cabled: [
      ...named(
        'controller',
        fizControllers.filter((name) => !isRadio(name)),
      ),
      ...named('motor', fizMotors),
      ...(distanceSensor ? [{ id: 'distance', name: distanceSensor }] : []),
    ],
  }
}

/** Some devices take their power from the cable that also controls them. */
function needsOwnCable(name: string, catalog: Catalog): boolean {
  const device =
    resolveCatalogDevice(catalog, 'fiz.controllers', name) ??
    resolveCatalogDevice(catalog, 'fiz.motors', name)
  const source = String(deviceValue(device, 'powerSource') ?? '')
  return fizDeviceNeedsExternalPower(name, catalog) && !/lbus|cam|controller|gimbal/i.test(source)
}

/** The first input of a device that the camera can feed. */
function videoPort(camera: CatalogDevice | undefined, device: CatalogDevice | undefined): string {
  const types = (source: CatalogDevice | undefined, field: string): string[] => {
    const ports = deviceValue(source, field)
    return (Array.isArray(ports) ? ports : [])
      .map((port) => (isRecord(port) ? ownValue(port, 'type') : port))
      .filter((type) => typeof type === 'string')
  }
  const outputs = types(camera, 'videoOutputs')
  const inputs = types(device, 'videoInputs')
  return inputs.find((type) => outputs.includes(type)) ?? inputs[0] ?? outputs[0] ?? ''
}
