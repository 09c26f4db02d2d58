import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { updateSingle } from '@/core/records'
import { preferences } from '@/data/records/preferences'
import { createStorageService } from '@/data/storageService'
import { connectStorage } from './connectStorage'
import { saveStatusStore } from './saveStatus'

test('typing is saved in a pause; what is finished is saved at once, and shown as saved only then', async () => {
  const service = createStorageService()
  await connectStorage(service)
  await service.saveNow((await service.loadState()).state)
  const isSaved = () => !saveStatusStore.getState().isPending
  const type = (text: string) => updateSingle(preferences, { currency: text })
  render(
    <>
      <input onChange={({ target }) => type(target.value)} />
      <button type="button" onClick={() => type('CHF')} />
    </>,
  )
  const passed = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

  fireEvent.input(screen.getByRole('textbox'), { target: { value: 'E' } })
  await passed(300)
  expect(isSaved()).toBe(false)
  fireEvent.focusOut(screen.getByRole('textbox'))
  await vi.waitFor(() => expect(isSaved()).toBe(true), { timeout: 300, interval: 5 })

  fireEvent.click(screen.getByRole('button'))
  expect(isSaved()).toBe(false)
  await vi.waitFor(() => expect(isSaved()).toBe(true), { timeout: 300, interval: 5 })
  await service.dispose()
})
