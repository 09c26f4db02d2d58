/*
 * Checks the connection diagram from its geometry to the finished SVG. The first tests give bare
 * points to the functions for paths and the view box; the later ones build diagrams from small
 * catalogues and look at the connectors or at the texts in the drawing. Each test writes its own
 * catalogue, and none depends on another having run.
 */
import { describe, expect, it } from 'vitest'
import { buildPackageDiagram, diagramSvg } from '.'
import { buildEdgePath, computeDiagramViewBox, type NodeSide } from './connectionDiagramUtils'

/**
 * Both nodes are at the same height, so the distance between them is the whole length of the
 * connector.
 */
const level = (distance: number) => ({ a: { x: 0, y: 0 }, b: { x: distance, y: 0 } })
const sides = (fromSide: NodeSide, toSide: NodeSide) => ({ fromSide, toSide })

describe('buildEdgePath', () => {
  // The handle is 0.4 of the distance, but at most 80: a distance of 100 gives 40, while 300 would
  // give 120 and is cut to 80.
  it.each([
    [100, 40],
    [300, 80],
  ])('bends a connector of %i by %i', (distance, handle) => {
    // Nodes without width: the connector starts and ends at their centres.
    const { path, labelX, labelY } = buildEdgePath(
      level(distance),
      'a',
      'b',
      sides('right', 'left'),
      0,
      60,
      0,
    )
    expect(path).toBe(`M 0 0 C ${handle} 0 ${distance - handle} 0 ${distance} 0`)
    // Only the sign of labelY is checked: the label of a level connector stands above it, however
    // large the offset.
    expect([labelX, Math.sign(labelY)]).toEqual([distance / 2, -1])
  })

  it('leads a long way round below all nodes', () => {
    const connector = { ...sides('bottom', 'bottom'), route: 'down-right-up' as const }
    // With a height of 60 the lower edges are at 30. The lowest centre is 0, and adding the height
    // puts the horizontal run at 60.
    expect(buildEdgePath(level(300), 'a', 'b', connector, 100, 60, 0).path).toBe('M 0 30 V 60 H 300 V 30')
  })
})

it('frames a single node with room around it, and no node at all', () => {
  const { vbX, vbW, vbH } = computeDiagramViewBox({ a: { x: 0, y: 0 } }, ['a'], 160, 60)
  // The left edge comes out at -120, half the width of 160 plus a padding of 40. The width of 500
  // and the height of 220 are just reached.
  expect(vbX).toBeLessThanOrEqual(-40)
  expect(vbW).toBeGreaterThanOrEqual(500)
  expect(vbH).toBeGreaterThanOrEqual(60 + 40 + 120)
  expect(computeDiagramViewBox({}, [], 160, 60)).toMatchObject({ vbX: 0, vbY: 0, vbW: 500, vbH: 400 })
})

it('draws the devices of a package with the ports between them', () => {
  // The angle brackets in the monitor's name have to arrive escaped, and the lens control port is
  // expected as LBUS, without the plug in brackets.
  const catalog = {
    cameras: { Cam: { power: { input: 'XLR' }, fizConnectors: [{ type: 'LBUS (LEMO 4-pin)' }] } },
    monitors: { 'Screen <7>': { powerDrawWatts: 16, videoInputs: [{ type: 'HDMI' }] } },
  }
  const cameraPackage = { camera: 'Cam', battery: 'Block', monitor: 'Screen <7>', fizMotors: ['M1', 'M2'] }
  const tape = { letter: 'B', color: '#0475c1' }
  const svg = diagramSvg(buildPackageDiagram(cameraPackage, catalog, tape)) ?? ''
  const texts = [...svg.matchAll(/>([^<]+)</g)].map((match) => match[1])
  expect(texts).toEqual(
    expect.arrayContaining(['Cam', 'B', 'Block', 'XLR', 'Screen &lt;7&gt;', '16 W', 'HDMI', 'LBUS']),
  )
  // Inside a PDF there is no style sheet that could resolve CSS variables, so colours have to be
  // written out.
  expect(svg).not.toContain('var(')
  // A package without devices gives null, on which the package page relies to leave out its
  // diagram card.
  expect(diagramSvg(buildPackageDiagram({}, catalog))).toBeNull()
})

// The plate and the battery are the same in both cases. A native plate names the joint itself; an
// adapted one ends in the camera's own power input, which is then the label.
it.each([
  ['native', 'B-Mount'],
  ['adapted', 'LEMO 8-pin'],
])('joins a battery on a plate that is %s by %s', (mount, label) => {
  const catalog = {
    cameras: {
      Cam: { power: { input: { type: ['LEMO 8-pin'] }, batteryPlateSupport: [{ type: 'B-Mount', mount }] } },
    },
    batteries: { 'B 200': { mount_type: 'B-Mount' } },
  }
  const { connectors } = buildPackageDiagram({ camera: 'Cam', battery: 'B 200' }, catalog)
  expect(connectors).toMatchObject([{ from: 'battery', to: 'camera', label }])
})

it.each([
  ['Brick', ['battery', 'battery']],
  ['Small one', []],
])('feeds the devices on a small camera from %s by its D-Tap, or not at all', (battery, feeds) => {
  const plates = [{ type: 'Small', mount: 'native' }, { type: 'V-Mount' }]
  const power = { batteryPlateSupport: plates, powerDistributionOutputs: [{ type: 'D-Tap' }] }
  const catalog = {
    cameras: { Cam: { power } },
    batteries: { Brick: { mount_type: 'V-Mount' }, 'Small one': { mount_type: 'Small' } },
    monitors: { Screen: { power: { input: { type: 'LEMO 2-pin' } } } },
    fiz: { motors: { Motor: { fizConnectors: [{ type: 'LBUS' }] } } },
  }
  const cameraPackage = { camera: 'Cam', battery, monitor: 'Screen', fizMotors: ['Motor'] }
  const { connectors } = buildPackageDiagram(cameraPackage, catalog)
  // Sets aside the camera's own supply, which would otherwise count as a feed. The two expected
  // for Brick are those of the monitor and the motor.
  const cables = connectors.filter(({ kind, to }) => kind === 'power' && to !== 'camera')
  expect(cables.map(({ from }) => from)).toEqual(feeds)
})

it('names both ends of a cable where the ports differ, and joins lens control as it is plugged', () => {
  const plug = (powerSource: string) => ({ powerSource })
  const catalog = {
    cameras: {
      Cam: {
        videoOutputs: [{ type: '12G-SDI' }],
        power: { powerDistributionOutputs: [{ type: 'Hirose 4-pin', voltage: '12V' }] },
      },
    },
    batteries: { 'B 200': { mount_type: 'B-Mount' } },
    directorMonitors: { Screen: { videoInputs: [{ type: 'HDMI' }], power: { input: { type: ['XLR'] } } } },
    fiz: {
      controllers: { Box: {} },
      motors: { Single: plug('Motor controller') },
      handUnits: { Wheel: plug('Internal battery') },
    },
  }
  // Wheel is listed among the controllers here but is a hand unit in the catalogue, and the
  // catalogue decides: it becomes handUnit-0, while Box is controller-0 although it comes second.
  const { connectors } = buildPackageDiagram(
    {
      camera: 'Cam',
      battery: 'B 200',
      monitor: 'Screen',
      fizControllers: ['Wheel', 'Box'],
      fizMotors: ['Single', 'Single'],
    },
    catalog,
  )
  // The whole list is compared, so the order of the connectors is checked too. Two motors of the
  // same name must remain two nodes.
  expect(
    connectors.map(({ from, to, kind, label = '' }) => [from, kind, to, label].join(' ').trim()),
  ).toEqual([
    'battery power camera',
    'camera power monitor Hirose 4-pin → XLR',
    'camera video monitor 12G-SDI → HDMI',
    'camera fiz controller-0 LBUS',
    'controller-0 fiz motor-0',
    'controller-0 fiz motor-1',
    'handUnit-0 fiz controller-0 RF',
    'battery power controller-0',
  ])
})
