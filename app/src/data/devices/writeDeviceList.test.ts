/*
 * Pins the exact text of the device list for a small catalogue that has a flat category, a grouped
 * one and a plain list.
 */
import { expect, test } from 'vitest'
import { writeDeviceList } from './writeDeviceList'

test('lists each device with all that the catalogue knows, but for its ids', () => {
  const motor = { id: 'fiz-m', name: 'Motor 1', gears: [], isQuiet: false }
  const camera = {
    id: 'cameras-a',
    name: 'Camera A/B',
    brand: 'Maker',
    power: { input: { voltageRange: null, type: ['LEMO 2-pin'] }, outputs: [{ type: 'D-Tap', size: '2"' }] },
    sensorModeMaxFps: {},
  }
  // `motors` has no string id, so it counts as a group and adds to the title;
  // `recordingMediaSizes` is no map and gets no section.
  const list = writeDeviceList({
    cameras: { 'Camera A/B': camera },
    fiz: { motors: { 'Motor 1': motor } },
    recordingMediaSizes: ['1 TB'],
  })
  // The first four lines are the title, the introduction and a blank line after each.
  expect(list.split('\n').slice(4).join('\n')).toBe(`## CAMERAS

### Camera A/B

- **brand**: Maker
- **power**:
  - **input**:
    - **voltageRange**: null
    - **type**:
      - LEMO 2-pin
  - **outputs**:
    - {"type":"D-Tap","size":"2\\""}
- **sensorModeMaxFps**:

## LENS CONTROL: MOTORS

### Motor 1

- **gears**: None
- **isQuiet**: false
`)
})
