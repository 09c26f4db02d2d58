/*
 * Checks against the bundled media catalogue that a capacity label and its format, joined into a
 * row name, lead back to one device id.
 */
import { expect, it } from 'vitest'
import media from '@/data/devices/catalog/media.json'
import type { DeviceCatalog } from '@/types'
import { mediaCapacities, mediaDeviceId, mediaFormats } from './mediaChoices'

const catalog = media as unknown as DeviceCatalog

it('finds the device again that a chosen format and capacity stand for', () => {
  // The camera's format moves to the front and is not repeated further down.
  expect(mediaFormats(catalog, ['CFast 2.0']).slice(0, 2)).toEqual(['CFast 2.0', 'Codex Compact Drive'])
  // The label leaves out a maker with which the format already begins.
  expect(mediaCapacities(catalog, 'Codex Compact Drive')).toEqual(['1TB', '2TB'])
  expect(mediaCapacities(catalog, 'CFast 2.0')).toContain('Angelbird 512GB')
  expect(mediaDeviceId(catalog, '2TB Codex Compact Drive')).toBe('media-codex-compact-drive-2tb')
  expect(mediaDeviceId(catalog, 'Angelbird 512GB CFast 2.0')).toBe(
    'media-angelbird-av-pro-cf-cfast-2-0-512gb',
  )
  expect(mediaDeviceId(catalog, '3TB Floppy')).toBeNull()
})
