/*
 * Runs two exports in a row against a mocked save and checks both the answers and the messages
 * left on screen.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { toastStore } from '@/shared/services/showToast'
import { saveFile } from '@/shared/utils/io/saveFile'
import { exportFile } from './exportFile'

vi.mock(import('@/shared/utils/io/saveFile'), () => ({ saveFile: vi.fn() }))
beforeEach(() => toastStore.setState([], true))

it.each([
  ['saved', ['Export complete']],
  ['cancelled', []],
] as const)('says once of files that were %s what became of them', async (status, said) => {
  vi.mocked(saveFile).mockResolvedValue({ status, method: 'download' })
  // Two saved files leave one message, since both confirmations share a topic and the later
  // replaces the earlier.
  for (const name of ['transactions.csv', 'links.csv'])
    expect(await exportFile(new Blob(), name)).toBe(status === 'saved')
  expect(toastStore.getState().map(({ message }) => message)).toEqual(said)
})
