/*
 * Runs the folders hook against the app's own storage modules, with localStorage, IndexedDB and a
 * broadcast channel behind them. The first test follows one list from the older setting through an
 * addition, a refused rename, an outside commit and a message from another tab. The second makes
 * every IndexedDB put throw for a while and expects the new folder to be stored afterwards.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { getAppSetting, putAppSetting } from '@/data/storage'
import { settingRecords } from '@/data/storage/settingRecords'
import { setSetting } from '@/shared/services/settings'
import { storageNames } from '@/shared/services/storageNames'
import { useFolders } from './useFolders'

it('takes over the folders of older versions, keeps changes and follows other devices and tabs', async () => {
  const older = { id: 'old', name: 'Werbung', color: '#123456', createdAt: '' }
  setSetting('projectFolders', [older])
  const { result } = renderHook(() => useFolders())
  // Before the saved list is there: it must not be replaced.
  act(() => void result.current.addFolder(' Serien '))
  await waitFor(() => expect(result.current.folders).toHaveLength(2))

  // Blank names are refused in both actions: adding answers undefined, and renaming leaves the
  // older folder as it was.
  expect(result.current.addFolder('  ')).toBeUndefined()
  act(() => result.current.renameFolder('old', ' '))
  const [first, second] = result.current.folders
  expect(first).toEqual(older)
  // Index 1 is the colour for a list that already holds one folder, so the addition must have
  // counted the older one.
  expect(second).toMatchObject({ name: 'Serien', color: result.current.folderColors[1] })
  await waitFor(async () => expect(await getAppSetting('projectFolders')).toHaveLength(2))
  await waitFor(() => expect(localStorage.getItem('kvr:projectFolders')).toBeNull())

  // This commit goes past the hook's own actions, yet the hook has to show its list.
  act(() => {
    settingRecords.commit([{ key: 'projectFolders', id: 'global', after: { folders: [older] } }])
  })
  expect(result.current.folders).toEqual([older])

  await settingRecords.write()
  await waitFor(async () => expect(await getAppSetting('projectFolders')).toEqual([older]))
  // Writing to storage directly tells the hook nothing; the message on the channel makes it read
  // again.
  await putAppSetting('projectFolders', [older, second])
  const otherTab = new BroadcastChannel(storageNames.settingsChannel)
  otherTab.postMessage('projectFolders')
  await waitFor(() => expect(result.current.folders).toEqual([older, second]))
  otherTab.close()
})

it('goes on trying to save a folder that a full disk refused', async () => {
  // Only the timeouts are faked, so that a minute of waiting can be skipped while other timing
  // stays real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('No room', 'QuotaExceededError')
  })
  const { result } = renderHook(() => useFolders())
  act(() => void result.current.addFolder('Kino'))
  await vi.waitFor(() => expect(warn).toHaveBeenCalled())
  put.mockRestore()
  await vi.advanceTimersByTimeAsync(60_000)
  await vi.waitFor(async () =>
    expect(await getAppSetting('projectFolders')).toContainEqual(expect.objectContaining({ name: 'Kino' })),
  )
})
