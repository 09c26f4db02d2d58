import { expect, test } from 'vitest'
import { cameraTapes } from '@/shared/utils/cameraColors'
import { chooseTape } from './cameraColorChoice'

const [red, blue] = cameraTapes

test('cameras never share a tape, and only what differs is kept', () => {
  if (!red || !blue) throw new Error('no tapes')
  const swapped = chooseTape(undefined, 0, blue)
  expect(swapped).toEqual({ A: 'blue', B: 'red' })
  expect(chooseTape({ ...swapped, C: '#336699' }, 1, blue)).toEqual({ C: '#336699' })
})
