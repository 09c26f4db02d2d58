/*
 * Checks reads and writes of one setting in sequence, each step building on what the previous one
 * left stored.
 */
import { expect, test, vi } from 'vitest'
import { getAppSetting, putAppSetting } from '.'

test('a setting is read back; a missing one is no failure, a refused one is answered', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(await getAppSetting('folders')).toBeUndefined()
  expect(warn).not.toHaveBeenCalled()
  expect(await putAppSetting('folders', [{ id: 'a' }])).toEqual({ ok: true, error: null })
  expect(await getAppSetting('folders')).toEqual([{ id: 'a' }])

  // IndexedDB stores structured clones and a function cannot be cloned, so this write fails and
  // the earlier list stays.
  expect(await putAppSetting('folders', () => {})).toMatchObject({ ok: false, error: expect.any(Error) })
  expect(warn).toHaveBeenCalledOnce()
  expect(await getAppSetting('folders')).toEqual([{ id: 'a' }])
})
