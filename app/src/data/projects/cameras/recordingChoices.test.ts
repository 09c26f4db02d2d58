/*
 * Exchanges the body of a camera package through withCameraModel and compares the whole result, so
 * a field that changes unasked fails too. The first case covers sensor modes, slow motion and
 * color, the second storage cards.
 */
import { expect, it } from 'vitest'
import type { DeviceCatalog } from '@/types'
import { withCameraModel } from './recordingChoices'

const camera = (name: string, brand: string, ...modes: string[]) => ({
  name,
  brand,
  sensorModes: modes.map((mode) => ({ name: mode, resolution: mode === '8K' ? '8192x4320' : '6144x3240' })),
})
/**
 * The cast lets the catalogue hold just the fields that these cases need.
 */
const catalog = {
  cameras: {
    Large: camera('Large', 'RED', '8K', '6K'),
    Small: camera('Small', 'RED', '6K'),
    Other: camera('Other', 'Sony'),
  },
} as unknown as DeviceCatalog

it('carries over to another camera only what that records, in slow motion and in color, too', () => {
  const large = {
    id: 'a',
    camera: 'Large',
    sensorMode: '6K',
    recordingResolution: '6144 × 3240',
    gamma: 'Log3G10',
    colorSpace: 'REDWideGamutRGB',
    slowMotion: {
      enabled: true,
      sensorMode: '8K',
      recordingResolution: '8192 × 4320',
      recordingFrameRate: 120,
    },
  }
  // Small records 6K but not 8K, so the main mode stays and just the slow-motion mode is emptied.
  // The switch and the 120 frames stay, because no list of the camera is compared with them.
  const slow = { enabled: true, sensorMode: '', recordingResolution: '', recordingFrameRate: 120 }
  expect(withCameraModel(large, 'Small', catalog)).toEqual({ ...large, camera: 'Small', slowMotion: slow })
  // Of its modes nothing is known, of its colors it is.
  expect(withCameraModel(large, 'Other', catalog)).toEqual({
    ...large,
    camera: 'Other',
    gamma: '',
    colorSpace: '',
  })
})

it('exchanges cards that the other camera does not take, and leaves those of a recorder', () => {
  const records = (...types: string[]) => ({ recordingMedia: types.map((type) => ({ type })) })
  const cameras = { Red: records('CFexpress Type B'), Sony: records('CFexpress Type A', 'SD') }
  const cards = (mediaType: string, brandCapacity: string) => ({ mediaType, brandCapacity, quantity: 4 })
  const storageMedia = [
    cards('CFexpress Type B', 'RED 660GB'),
    cards('CFexpress Type B', '1TB'),
    cards('SSD (USB-C)', 'Samsung 2TB'),
  ]
  const changed = withCameraModel({ id: 'a', camera: 'Red', storageMedia }, 'Sony', {
    cameras,
  } as unknown as DeviceCatalog)
  // "RED 660GB" is more than a plain capacity and is emptied, "1TB" fits any card and stays. The
  // SSD is on neither camera's list, so its row comes back as it was.
  expect(changed.storageMedia).toEqual([
    cards('CFexpress Type A', ''),
    cards('CFexpress Type A', '1TB'),
    storageMedia[2],
  ])
})
