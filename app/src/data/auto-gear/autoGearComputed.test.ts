/*
 * Checks the suggestions of equipment against small catalogues made up in each test. Most cases
 * hand a context of chosen devices and a catalogue to one function and compare the resulting
 * quantities and names. The later tests cover kits, vehicles and the sorting of the catalogue into
 * option lists and brand maps.
 */
import { expect, it, vi } from 'vitest'
import { buildIosVideoKit, buildMonitorKit, buildVehicleItems, computedActions } from './autoGearComputed'
import {
  suggestFizCables,
  suggestMonitorCables,
  suggestSunHoods,
  suggestTransmitterCables,
} from './autoGearComputedCables'
import { suggestMediaReaders } from './autoGearComputedMedia'
import {
  countChargerSlots,
  suggestChargers,
  suggestPowerCables,
  suggestPowerPlates,
} from './autoGearComputedPower'
import {
  buildBrandRigMap,
  buildCameraFamilyAccessoryMap,
  buildDeviceOptionLists,
  listGimbalBodies,
  listMonitorsBySize,
} from './autoGearDeviceOptions'
import { readDistributedMonitor } from './videoDistribution'

/**
 * Shortens items to texts such as "2 V-Mount 4". Order counts in the comparison, while category
 * and notes go unchecked.
 */
const brief = (items: { qty: number; name: string }[]) => items.map(({ qty, name }) => `${qty} ${name}`)

it('counts a charger bay for each battery of the camera and of the monitors', () => {
  const videoDistribution = ['Director Monitor handheld', 'Client Monitor 17"', 'DoP Monitor 7"']
  // A batteryCount of 0 still gives the camera one bay: 1 + 7 for the three monitors = 8.
  expect(countChargerSlots({ batteryCount: 0, videoDistribution })).toEqual({
    camCount: 1,
    monCount: 7,
    total: 8,
  })
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  // A battery without a mount_type gets no charger and causes exactly one warning.
  expect(suggestChargers({ batteries: ['Odd'] }, { batteries: { Odd: {} } })).toEqual([])
  expect(warn).toHaveBeenCalledOnce()
})

// On a different mount the monitors need a V-Mount charger of their own; on the same mount the
// needs are added up, hence two chargers of four bays. A motor beside a Gold-Mount camera adds 2 +
// 1 = 3 V-Mount bays, while a V-Mount camera stays with its one charger.
it.each([
  ['B-Mount', { videoDistribution: ['Director Monitor 17"'] }, ['1 B-Mount 4', '1 V-Mount 4']],
  ['Gold-Mount', { videoDistribution: ['Director Monitor 17"'] }, ['1 Gold-Mount 4', '1 V-Mount 4']],
  ['V-Mount', { videoDistribution: ['Director Monitor 17"'] }, ['2 V-Mount 4']],
  ['Gold-Mount', { lensControl: ['Motor'] }, ['1 Gold-Mount 4', '1 V-Mount 2', '1 V-Mount 1']],
  ['V-Mount', { lensControl: ['Motor'] }, ['1 V-Mount 4']],
])('charges the batteries of a %s camera and of monitors on what fits each: %j', (mount, needs, expected) => {
  const mounts = ['B-Mount', 'Gold-Mount', 'V-Mount']
  // Makes nine chargers whose names tell mount and bays: "B-Mount 4" has four.
  const chargers = mounts.flatMap((kind) =>
    [4, 2, 1].map((slots) => [`${kind} ${slots}`, { mount: kind, slots }]),
  )
  const catalog = {
    batteries: {
      Own: { mount_type: mount },
      Small: { mount_type: 'V-Mount' },
      Large: { mount_type: 'V-Mount' },
    },
    accessories: { chargers: Object.fromEntries(chargers) },
  }
  // Both monitor batteries are V-Mount in every case, so only the mount of the camera varies.
  const monitors = { smallMonitorBattery: 'Small', largeMonitorBattery: 'Large' }
  const context = { batteries: ['Own'], batteryCount: 4, ...monitors, ...needs }
  expect(brief(suggestChargers(context, catalog))).toEqual(expected)
})

// SDI wins where both kinds fit, and "3G-SDI" counts as SDI. The kind may also stand in portType
// and in small letters. "HDMI 2.0" does not meet "HDMI", and without a common kind there is no
// cable.
it.each([
  [[{ type: 'SDI' }, { type: 'HDMI' }], ['3G-SDI', 'HDMI'], ['2 Ultraslim BNC Cable 0.5 m']],
  [[{ portType: 'hdmi' }], ['HDMI'], ['2 Ultraslim HDMI 0.5 m']],
  [[{ type: 'HDMI 2.0' }], ['HDMI'], []],
  [[{ type: 'SDI' }], ['HDMI'], []],
])('joins a monitor or transmitter with %j to a camera with %j by %j', (videoInputs, outputs, cables) => {
  // Monitor and transmitter get the same inputs, so one expected list holds for both functions.
  const catalog = {
    cameras: { Body: { videoOutputs: outputs.map((type) => ({ type })) } },
    monitors: { Screen: { videoInputs } },
    video: { 'Bolt TX': { videoInputs } },
  }
  const cameras = ['Body']
  expect(brief(suggestMonitorCables({ cameras, monitors: ['Screen'] }, catalog))).toEqual(cables)
  expect(brief(suggestTransmitterCables({ cameras, wireless: ['Bolt TX'] }, catalog))).toEqual(cables)
})

it('chains motors by the ports that they share, and feeds them where the camera does not', () => {
  const lbus = { fizConnectors: [{ type: 'LBUS' }] }
  const catalog = {
    cameras: { Fed: lbus, Other: { power: { powerDistributionOutputs: [{ type: 'D-Tap' }] } } },
    fiz: { motors: { M1: lbus, M2: lbus, 'Preston Old': {}, 'Tilta Nano': {} } },
    accessories: {
      cables: {
        fiz: {
          Short: { connectors: ['LBUS', 'LBUS'], lengthM: 0.3 },
          Right: { connectors: ['LBUS', 'LBUS'], lengthM: 0.5 },
          Feed: { connectors: ['LBUS', 'D-Tap'] },
          'Preston Motor Cable': {},
          'Tilta Nucleus-M Motor Cable': {},
        },
      },
    },
  }
  // A camera with an LBUS port joins the chain: three cables for two motors, and no power cable.
  // The other camera has only D-Tap, so two cables remain and two feeds from LBUS to D-Tap are
  // added. Of the two lengths that fit, the 0.5 m cable is expected, not the one of 0.3 m.
  const lensControl = ['M1', 'M2']
  expect(brief(suggestFizCables({ cameras: ['Fed'], lensControl }, catalog))).toEqual(['3 Right'])
  expect(suggestPowerCables({ cameras: ['Fed'], lensControl }, catalog)).toEqual([])
  expect(brief(suggestFizCables({ cameras: ['Other'], lensControl }, catalog))).toEqual(['2 Right'])
  expect(suggestPowerCables({ cameras: ['Other'], lensControl }, catalog)).toEqual([
    { name: 'Feed', qty: 2, category: 'Power', notes: 'Power for M1' },
  ])
  // These motors list no connectors. The Preston still gets its cable by name, two of them; the
  // Nano gets none, although the catalogue has a cable for another Tilta motor.
  const old = { lensControl: ['Preston Old', 'Tilta Nano'] }
  expect(brief(suggestFizCables(old, catalog))).toEqual(['2 Preston Motor Cable'])
})

it('powers devices by D-Tap only where the battery has one', () => {
  const catalog = {
    cameras: {
      Photo: {
        power: {
          batteryPlateSupport: [
            { type: 'Small', mount: 'native' },
            { type: 'V-Mount', mount: 'adapted' },
          ],
          powerDistributionOutputs: [{ type: 'D-Tap' }],
        },
      },
    },
    monitors: { Screen: { power: { input: { type: 'NP-F' } } } },
    batteries: { Brick: { mount_type: 'V-Mount' } },
    accessories: { cables: { power: { Dummy: { connectors: ['D-Tap', 'NP-F'] } } } },
  }
  // The D-Tap output that the camera lists is not enough by itself. Only with the V-Mount battery,
  // which the camera takes by an adapted plate, do the two cables appear.
  const context = { cameras: ['Photo'], monitors: ['Screen'] }
  expect(suggestPowerCables(context, catalog)).toEqual([])
  expect(brief(suggestPowerCables({ ...context, batteries: ['Brick'] }, catalog))).toEqual(['2 Dummy'])
})

it('equips everybody who gets the picture', () => {
  const catalog = {
    video: { 'Bolt TX': { matchingReceiver: 'Bolt RX' } },
    wirelessReceivers: { 'Bolt RX': { name: 'Bolt RX', power: { input: { type: ['LEMO 2-pin'] } } } },
    batteries: { Mine: { mount_type: 'V-Lock' } },
    accessories: { batteryPlates: { 'V plate': { mount: 'V-Mount' } } },
  }
  // The battery says "V-Lock" and the only plate "V-Mount", yet plates are expected further down.
  const context = { wireless: ['Bolt TX'], smallMonitorBattery: 'Mine' }
  // The receiver is found through matchingReceiver of the chosen transmitter, and its power input
  // gives the name of the D-Tap cable.
  expect(brief(buildMonitorKit(context, catalog, { size: 'small', role: 'Director' }))).toEqual([
    '1 SmallHD Ultra 7',
    '1 7" handheld Cage with handles',
    '1 Bolt RX',
    '3 Mine',
    '2 D-Tap to LEMO 2-pin',
    '2 BNC Cable 0.3 m',
  ])
  // The kit must also work with nothing chosen and no catalogue.
  expect(buildIosVideoKit({})[0]?.name).toBe('Accsoon CineEye 2S Pro TX')
  const plates = suggestPowerPlates(
    { ...context, videoDistribution: ['DoP Monitor 7"', 'IOS Video'], lensControl: ['M1'] },
    catalog,
  )
  expect(plates.map(({ notes }) => notes)).toEqual([
    'Mine battery plate for DoP Monitor',
    'Mine battery plate for TV Logic F7HS',
  ])
  expect(readDistributedMonitor('Video Village Monitor 17"')).toMatchObject({
    role: 'Video Village',
    size: 'large',
  })
  const asked = {
    cameraSupport: [{ name: 'Vest', notes: 'L' }],
    tripodHeads: ['OConnor'],
    tripodBowls: ['100 mm bowl'],
    tripodTypes: ['Baby legs'],
    spreaders: ['No spreader'],
  }
  // Head, bowl and legs become two items: the bowl lends its "100 mm" to the name of the legs, and
  // "No spreader" adds nothing. Should the action be missing, the empty list fails the comparison.
  expect(brief(computedActions.suggestCameraSupport?.compute(asked, null) ?? [])).toEqual([
    '1 Vest',
    '1 OConnor fluid head',
    '1 Baby legs 100 mm',
  ])
})

it('names a hood for each monitor, a reader for each card and the vehicles', () => {
  // Names are compared without outer spaces and capitals, and an empty one is dropped, so one hood
  // is left of three entries.
  expect(suggestSunHoods({ monitors: ['Cine 7', ' cine 7', ''] })).toHaveLength(1)
  const catalog = {
    accessories: {
      cardReaders: { Both: { supportedMedia: ['SD', 'XQD'] }, Single: { supportedMedia: ['SD'] } },
    },
  }
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Two SDXC cards give two readers, and the one that reads only SD is preferred to the one for
  // two kinds. No reader takes "Tape", which accounts for the single warning.
  const storageMedia = [{ mediaType: 'SDXC' }, { mediaType: 'SDXC' }, { mediaType: 'Tape' }]
  expect(brief(suggestMediaReaders({ storageMedia }, catalog))).toEqual(['2 Single'])
  expect(warn).toHaveBeenCalledOnce()
  // The car without a type is dropped, and the unknown transmission "?" becomes "Manual".
  expect(
    buildVehicleItems({ transportationCars: [{ type: 'Van', transmission: '?', shelfs: ['Left'] }, {}] }),
  ).toEqual([{ name: 'Van', qty: 1, category: 'Vehicles', notes: 'Manual · Shelfs: Left' }])
})

it('sorts the catalogue into what belongs together', () => {
  // Each size stands in another field, once as text, and Blank has none.
  const monitors = {
    Ten: { name: 'Ten', screenSizeInches: 10 },
    Thirteen: { name: 'Thirteen', screenSize: '13' },
    Fifteen: { name: 'Fifteen', diagonal: 15 },
    Blank: { name: 'Blank' },
  }
  // The two functions draw the line differently: 13 inches is not small here, but it is in the
  // option lists below. Blank appears in none of these lists.
  expect(listMonitorsBySize(monitors, 'small')).toEqual(['Ten'])
  // The third argument stands in when the catalogue has no monitors.
  expect(listMonitorsBySize({}, 'large', ['Any'])).toEqual(['Any'])
  const { smallMonitors, largeMonitors } = buildDeviceOptionLists({ monitors })
  expect([smallMonitors, largeMonitors].map((list) => list.map(({ name }) => name))).toEqual([
    ['Ten', 'Thirteen'],
    ['Fifteen'],
  ])
  const rigs = {
    Vest: { brand: 'Easyrig' },
    Rig: { brand: 'Easyrig', type: 'body-rig' },
    Bag: { brand: 'X' },
  }
  // Within a brand the body-rig is the trigger and the rest are its items. Brand X has no body-rig
  // and is left out.
  expect(buildBrandRigMap(rigs)).toEqual({ Easyrig: { triggerValues: ['Rig'], itemValues: ['Vest'] } })
  const accessories = {
    'Cage for FX3': { compatibleCameras: ['Sony FX3'] },
    'Sony FX6 plate': {},
    'Sony bag': {},
  }
  // The cage belongs to the family by its compatibleCameras, the plate by the camera's name within
  // its own. The bag shares only the brand, which is too little.
  expect(buildCameraFamilyAccessoryMap(accessories, { 'Sony FX3': {}, 'Sony FX6': {} })).toEqual({
    Sony: { triggerCameraNames: ['Sony FX3', 'Sony FX6'], items: ['Cage for FX3', 'Sony FX6 plate'] },
  })
  // "Osmosis" must not pass for an Osmo, and a gimbal without a brand is no body.
  expect(listGimbalBodies({ 'DJI Osmo grip': {}, Osmosis: {} }, { 'RS 4': { brand: 'DJI' }, M: {} })).toEqual(
    {
      bodyNames: ['RS 4'],
      itemNames: ['DJI Osmo grip'],
    },
  )
})
