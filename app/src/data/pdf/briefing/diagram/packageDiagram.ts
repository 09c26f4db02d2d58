/*
 * Builds the graph of a camera package: nodes on a grid, and connectors for power, video and lens
 * control between them. Devices enter through one helper that writes node and position together,
 * so neither exists without the other. Battery and camera come first, then the video devices with
 * their feeds, and last the lens control, whose separate graph is merged in. Connectors refer to
 * nodes by fixed identifiers such as 'battery' and 'camera', which lensControlGraph uses as well,
 * so renaming one has to reach both.
 */
import {
  batteryConnection,
  checkSignalCompatibility,
  deviceNumber,
  findPackageDevice,
  formatWatts,
  type PowerFeed,
  packagePower,
  powerFeeds,
  resolveCatalogDevice,
  videoInputs,
  videoOutputs,
} from '@/data/devices'
import type { CameraPackage, DeviceCatalog } from '@/types'
import type { DiagramConnector, DiagramNode, NodePositions, Point } from './connectionDiagramUtils'
import { lensControlGraph } from './lensControlGraph'

type Catalog = DeviceCatalog | null | undefined

export interface PackageDiagram {
  nodes: DiagramNode[]
  connectors: DiagramConnector[]
  /** Where the nodes stand until somebody moves them. */
  positions: NodePositions
}

/**
 * Distances from centre to centre. Column 2, row −1 stands at x 620, y −130, and the battery in
 * column 0, row 0 at the origin.
 */
const column = 310
const row = 130

/** The devices of a camera package and how power, picture and lens control run between them. */
export function buildPackageDiagram(
  cameraPackage: Partial<CameraPackage>,
  catalog: Catalog,
  tape?: DiagramNode['tape'],
): PackageDiagram {
  const nodes: DiagramNode[] = []
  const connectors: DiagramConnector[] = []
  const positions: Record<string, Point> = {}
  // Keyed by name because `place` looks the figure up by the label of the node. Devices of the
  // same name share one entry, the last.
  const watts = new Map(
    packagePower(cameraPackage, catalog).devices.map((device) => [device.name, device.watts]),
  )
  const place = (id: string, label: string, x: number, y: number, node: Partial<DiagramNode> = {}) => {
    const draw = watts.get(label)
    // `node` is spread last, so a detail given by the caller replaces the watts.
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
  const batteryDevice = resolveCatalogDevice(catalog, 'batteries', battery)
  if (battery) {
    const capacity = deviceNumber(batteryDevice, 'capacity')
    // The detail is passed even without a capacity: the key alone, holding undefined, overrides
    // the watts that `place` would otherwise put there.
    place('battery', battery, 0, 0, { detail: capacity ? `${capacity} Wh` : undefined })
  }
  if (camera) {
    place('camera', camera, 1, 0, { tape })
    if (battery) {
      connectors.push({
        from: 'battery',
        to: 'camera',
        kind: 'power',
        fromSide: 'right',
        toSide: 'left',
        label: batteryConnection(cameraDevice, batteryDevice),
      })
    }
  }

  const feeds = powerFeeds(cameraPackage, catalog)
  // Power leaves the camera sideways and reaches a device from the camera's height; the picture takes the outer way.
  const addVideoDevice = (id: string, name: string, field: 'monitor' | 'wirelessTransmitter') => {
    const isAbove = field === 'monitor'
    const feed = feeds[field]
    // The monitor stands one row above the camera and the transmitter one below. Without a camera
    // both move a column to the left, next to the battery.
    place(id, name, camera ? 2 : 1, isAbove ? -1 : 1)
    // A feed is drawn only when the package has its source filled in, so that the line has
    // somewhere to start.
    if (feed && cameraPackage[feed.from]) {
      connectors.push({
        from: feed.from,
        to: id,
        kind: 'power',
        ...(feed.from === 'battery' && camera
          ? // Around the camera, and named before the cables of the lens control are crossed.
            { fromSide: isAbove ? 'top' : 'bottom', toSide: isAbove ? 'top' : 'bottom', labelAt: 0.3 }
          : { fromSide: 'right', toSide: isAbove ? 'bottom' : 'top' }),
        label: cableLabel(feed),
      })
    }
    if (camera) {
      connectors.push({
        from: 'camera',
        to: id,
        kind: 'video',
        fromSide: isAbove ? 'top' : 'bottom-right',
        toSide: 'left',
        label: videoLabel(videoOutputs(cameraDevice), videoInputs(findPackageDevice(catalog, field, name))),
      })
    }
  }
  if (monitor) addVideoDevice('monitor', monitor, 'monitor')
  if (transmitter) addVideoDevice('transmitter', transmitter, 'wirelessTransmitter')

  const lensControl = lensControlGraph(cameraPackage, catalog)
  // No detail is passed here, so these devices show their watts when packagePower knows them by
  // name.
  for (const { id, name, x, y } of lensControl.devices) place(id, name, x, y)
  connectors.push(...lensControl.connectors)
  // Hand units head the list, so the search skips them to reach the first other device of the
  // cabled chain, which is where the battery cable ends.
  const first = lensControl.devices.find(({ id }) => !id.startsWith('handUnit'))
  if (battery && first && feeds.lensControl?.from === 'battery') {
    connectors.push({
      from: 'battery',
      to: first.id,
      kind: 'power',
      fromSide: 'bottom-right',
      toSide: 'top',
    })
  }
  return { nodes, connectors, positions }
}

/**
 * Equal plugs are named once; different ones read "A → B", the source first.
 */
const between = (output: string, input: string) => (output === input ? input : `${output} → ${input}`)

/** The plugs of the cable, that at the source first. */
const cableLabel = ({ output, input }: PowerFeed): string =>
  output && input ? between(output, input) : (input ?? (output === 'D-Tap' ? output : ''))

/** The port that both have; where no signal fits, both ports, for somebody has to bring a converter. */
function videoLabel(outputs: readonly string[], inputs: readonly string[]): string {
  // Pairs run through the inputs for each output in turn, so within a step the earlier output
  // wins. An exact match beats a compatible pair, and that a degraded one: outputs SDI and HDMI
  // with the single input HDMI give "HDMI", although the SDI pair comes first.
  const pairs = outputs.flatMap((output) => inputs.map((input) => ({ output, input })))
  const fitting =
    pairs.find(({ output, input }) => output === input) ??
    pairs.find(({ output, input }) => checkSignalCompatibility(output, input).compatible) ??
    pairs.find(({ output, input }) => checkSignalCompatibility(output, input).degraded) ??
    pairs[0]
  // There are no pairs when either list is empty; then the first port known on the other side is
  // named, or nothing.
  return fitting ? between(fitting.output, fitting.input) : (outputs[0] ?? inputs[0] ?? '')
}
