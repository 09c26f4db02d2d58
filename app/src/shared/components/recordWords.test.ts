import { expect, it } from 'vitest'
import { nameOf } from './recordWords'

it('calls a take by its slate, as people do', () => {
  const take = { id: 't', scene: '12', slate: '3', take: '3', camera: 'A', lens: '65 mm' }
  expect(nameOf(take)).toBe('Scene 12, slate 3, take 3, A Cam')
  expect(nameOf({ id: 'c', camera: 'A' })).toBe('')
})
